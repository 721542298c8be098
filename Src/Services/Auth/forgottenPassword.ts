import { API_ENDPOINTS } from '@/Core/Network'
import type { Identifier } from './identifier'
import { requestAuth } from './postAuth'

const { auth } = API_ENDPOINTS
const options = { successStatuses: [200], sendsDeviceIdentity: false }

/** Succeeds for unknown accounts too: the server does not tell whether an account exists. */
export const sendResetCode = (identifier: Identifier): Promise<void> =>
  requestAuth(auth.forgotPassword, identifier, options)

export const resetPassword = (
  identifier: Identifier,
  otp: string,
  newPassword: string,
): Promise<void> => requestAuth(auth.resetPassword, { otp, newPassword, ...identifier }, options)
