import {
  API_ENDPOINTS,
  getApiErrorFallbackMessage,
  hasMessage,
  payloadOf,
  RequestError,
  refusalReason,
} from '@/Core/Network'
import { parseText, recordOrEmpty } from '@/Core/parsers'
import { rawServer } from '@/Services/server'

interface AppLockState {
  updatedAt?: string
}

/** A success of these calls can unlock the app, so anything but `success: true` is a refusal. */
const createPasscodeCall =
  (path: string) =>
  async (passcode: string): Promise<AppLockState> => {
    const response = await rawServer.post(path, { passcode })
    if (response.success !== true)
      throw new RequestError(refusalReason(response) || getApiErrorFallbackMessage())
    const { app_lock_updated_at: updatedAt } = recordOrEmpty(payloadOf(response))
    return { updatedAt: parseText(updatedAt) }
  }

export const saveRemoteAppLockPasscode = createPasscodeCall(API_ENDPOINTS.user.appLock)
export const verifyRemoteAppLockPasscode = createPasscodeCall(API_ENDPOINTS.user.appLockVerify)
export const disableRemoteAppLock = createPasscodeCall(API_ENDPOINTS.user.appLockDisable)

/** Tell apart why the server refused: the PIN is wrong, or the account has no lock. */
export const isWrongPasscode = hasMessage(/incorrect passcode/i)
export const isLockOff = hasMessage(/app lock is not enabled/i)
