import { API_ENDPOINTS } from '@/Core/Network'
import type { Identifier } from './identifier'
import { askAuth } from './postAuth'

const { auth } = API_ENDPOINTS
const options = { yes: [200], namesDevice: false }

/** Succeeds for unknown accounts too: the server does not tell whether an account exists. */
export const sendResetCode = (identifier: Identifier): Promise<void> =>
  askAuth(auth.forgotPassword, identifier, options)

export const resetPassword = (
  identifier: Identifier,
  otp: string,
  newPassword: string,
): Promise<void> => askAuth(auth.resetPassword, { otp, newPassword, ...identifier }, options)
