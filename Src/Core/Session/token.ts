import { Store, useTypedSelector } from '@/Core/Store/store'

/** The token of this moment, for one call: it changes whenever it is renewed. */
export const currentToken = (): string | null => Store.getState().user.token

/**
 * What an effect depends on that loads for the person. Were it the token, each renewal would start
 * everything over.
 */
export const useHasSession = (): boolean => useTypedSelector(({ user }) => Boolean(user.token))
