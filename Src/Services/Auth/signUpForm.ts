import { resetAuth, type SignUpFormState, updateAuth } from '@/Core/Store/authSlice'
import { Store } from '@/Core/Store/store'

/** By what an account is known; either may be missing. */
export interface AccountNames {
  phone?: string
  email?: string
}

const isSameEmail = (one?: string, other?: string) =>
  // Servers write addresses in small letters.
  Boolean(one) && one?.toLowerCase() === other?.toLowerCase()

export const isSameAccount = (one: AccountNames, other: AccountNames): boolean =>
  Boolean(one.phone && one.phone === other.phone) || isSameEmail(one.email, other.email)

/**
 * Lays what is known of a person over the sign-up form, which keeps what they typed before. What
 * somebody else typed on this phone goes.
 */
export function openSignUpForm(owner: AccountNames, known: Partial<SignUpFormState> = {}): void {
  if (!isSameAccount(Store.getState().auth, owner)) Store.dispatch(resetAuth())
  Store.dispatch(updateAuth(known))
}
