import { resetAuth, type SignUpFormState, updateAuth } from '@/Core/Store/authSlice'
import { Store } from '@/Core/Store/store'

/** The phone number and email address of an account; either may be missing. */
export interface AccountNames {
  phone?: string
  email?: string
}

const isSameEmail = (one?: string, other?: string) =>
  // Ignore case: the server may return an address in lower case, however it was typed.
  Boolean(one) && one?.toLowerCase() === other?.toLowerCase()

export const isSameAccount = (one: AccountNames, other: AccountNames): boolean =>
  Boolean(one.phone && one.phone === other.phone) || isSameEmail(one.email, other.email)

/**
 * Fills the sign-up form with what is known of a person. Clears the form first, unless it already
 * has their email address or phone number.
 */
export function openSignUpForm(owner: AccountNames, known: Partial<SignUpFormState> = {}): void {
  if (!isSameAccount(Store.getState().auth, owner)) Store.dispatch(resetAuth())
  Store.dispatch(updateAuth(known))
}
