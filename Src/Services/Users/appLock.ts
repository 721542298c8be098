import {
  API_ENDPOINTS,
  BASE_URL,
  FetchClient,
  RequestError,
  sanitizeApiErrorMessage,
} from '@/Core/Network'
import { bearer } from '@/Services/request'

interface AppLockState {
  app_lock_enabled?: boolean
  app_lock_updated_at?: string
}

/** These calls open the lock, so anything but a clear yes is a refusal. */
const sender = (path: string) => async (passcode: string, token: string | null | undefined) => {
  const reply = await FetchClient.post<AppLockState>(BASE_URL + path, { passcode }, bearer(token))
  if (reply.success !== true) throw new RequestError(sanitizeApiErrorMessage(reply.message))
  return { success: true as const, responseObject: reply.responseObject ?? (reply as AppLockState) }
}

export const saveRemoteAppLockPasscode = sender(API_ENDPOINTS.user.appLock)
export const verifyRemoteAppLockPasscode = sender(API_ENDPOINTS.user.appLockVerify)
export const disableRemoteAppLock = sender(API_ENDPOINTS.user.appLockDisable)
