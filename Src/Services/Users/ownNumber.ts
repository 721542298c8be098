import { Store } from '@/Core/Store/store'

/** Some calls take the signed-in person's number alone: for their user name, and for their video. */
export const ownNumber = (): number | undefined => Store.getState().user.user?.id
