import { personId } from '@/Core/person'
import { Store } from '@/Core/Store/store'

/** The signed-in person's id, for data that is stored per user; "" for a guest. */
export const currentUserId = (): string => personId(Store.getState().user.user) ?? ''
