import {
  API_ENDPOINTS,
  contentOf,
  getApiErrorFallbackMessage,
  RequestError,
  reasonIn,
  says,
} from '@/Core/Network'
import { recordIn, text } from '@/Core/readers'
import { serverReply } from '@/Services/server'

interface AppLockState {
  updatedAt?: string
}

/** A success of these calls can unlock the app, so anything but `success: true` is a refusal. */
const sender =
  (path: string) =>
  async (passcode: string): Promise<AppLockState> => {
    const reply = await serverReply.post(path, { passcode })
    if (reply.success !== true)
      throw new RequestError(reasonIn(reply) || getApiErrorFallbackMessage())
    const { app_lock_updated_at: updatedAt } = recordIn(contentOf(reply))
    return { updatedAt: text(updatedAt) }
  }

export const saveRemoteAppLockPasscode = sender(API_ENDPOINTS.user.appLock)
export const verifyRemoteAppLockPasscode = sender(API_ENDPOINTS.user.appLockVerify)
export const disableRemoteAppLock = sender(API_ENDPOINTS.user.appLockDisable)

/** Tell apart why the server refused: the PIN is wrong, or the account has no lock. */
export const isWrongPasscode = says(/incorrect passcode/i)
export const isLockOff = says(/app lock is not enabled/i)
