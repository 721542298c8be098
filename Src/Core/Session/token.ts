import { Store, useTypedSelector } from '@/Core/Store/store'

/** The current token, for a single call: each refresh replaces it. */
export const currentToken = (): string | null => Store.getState().user.token

/**
 * Whether there is a session. Effects that load data depend on this, not on the token, or each
 * token refresh would run them again.
 */
export const useHasSession = (): boolean => useTypedSelector(({ user }) => Boolean(user.token))
