import { API_ENDPOINTS } from '@/Core/Network'
import { server } from '@/Services/server'

/** Registers this phone for the person's push messages. */
export async function addFcmToken(pushToken: string): Promise<void> {
  await server.post(API_ENDPOINTS.user.fcmToken, { token: pushToken }, { repeatable: true })
}

/** `token`: the access token of the session that has ended. */
export async function removeFcmToken(pushToken: string, token: string): Promise<void> {
  await server.delete(
    API_ENDPOINTS.user.fcmToken,
    { token: pushToken },
    { token, isSignedOut: true },
  )
}
