import { API_ENDPOINTS } from '@/Core/Network'
import { server } from '@/Services/server'

type Token = string | null | undefined

/** From now on this phone gets the person's push messages. */
export async function addFcmToken(pushToken: string, token: Token): Promise<{ success: true }> {
  await server.post(API_ENDPOINTS.user.fcmToken, token, { token: pushToken }, { repeatable: true })
  return { success: true }
}

export async function removeFcmToken(pushToken: string, token: Token): Promise<{ success: true }> {
  await server.delete(API_ENDPOINTS.user.fcmToken, token, { token: pushToken })
  return { success: true }
}
