import { personId } from '@/Core/person'
import { Store } from '@/Core/Store/store'

/** Under which id the signed-in person's things are kept; empty for a guest. */
export const ownId = (): string => personId(Store.getState().user.user) ?? ''
