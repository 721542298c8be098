import { Store } from '@/Core/Store/store'

/** The signed-in person's numeric id: changes of the user name and the profile video require it. */
export const currentUserNumericId = (): number | undefined => Store.getState().user.user?.id
