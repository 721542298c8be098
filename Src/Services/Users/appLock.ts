import { API_ENDPOINTS, RequestError, sanitizeApiErrorMessage } from '@/Core/Network'
import { server } from '@/Services/server'

interface AppLockState {
  app_lock_enabled?: boolean
  app_lock_updated_at?: string
}

/** These calls open the lock, so anything but a clear yes is a refusal. */
const sender = (path: string) => async (passcode: string, token: string | null | undefined) => {
  const reply = await server.post<AppLockState>(path, token, { passcode })
  if (reply.success !== true) throw new RequestError(sanitizeApiErrorMessage(reply.message))
  return { success: true as const, responseObject: reply.responseObject ?? (reply as AppLockState) }
}

export const saveRemoteAppLockPasscode = sender(API_ENDPOINTS.user.appLock)
export const verifyRemoteAppLockPasscode = sender(API_ENDPOINTS.user.appLockVerify)
export const disableRemoteAppLock = sender(API_ENDPOINTS.user.appLockDisable)

const says = (words: string) => (error: unknown) =>
  error instanceof RequestError && error.message.toLowerCase().includes(words)

/** The two refusals that are about the lock itself. */
export const isWrongPasscode = says('incorrect passcode')
export const isLockOff = says('app lock is not enabled')
