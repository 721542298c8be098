import { resetAuth, type SignUpFormState, updateAuth } from '@/Core/Store/authSlice'
import { Store } from '@/Core/Store/store'

/** The phone number and email address of an account; either may be missing. */
export interface AccountContacts {
  phone?: string
  email?: string
}

const isSameEmail = (a?: string, b?: string) =>
  // Ignore case: the server may return an address in lower case, however it was typed.
  Boolean(a) && a?.toLowerCase() === b?.toLowerCase()

export const isSameAccount = (a: AccountContacts, b: AccountContacts): boolean =>
  Boolean(a.phone && a.phone === b.phone) || isSameEmail(a.email, b.email)

/**
 * Fills the sign-up form with what is known of a person. Clears the form first, unless it already
 * has their email address or phone number.
 */
export function fillSignUpForm(
  account: AccountContacts,
  fields: Partial<SignUpFormState> = {},
): void {
  if (!isSameAccount(Store.getState().auth, account)) Store.dispatch(resetAuth())
  Store.dispatch(updateAuth(fields))
}
