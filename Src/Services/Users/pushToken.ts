import { API_ENDPOINTS, BASE_URL, FetchClient } from '@/Core/Network'
import { accepted } from '@/Services/reply'
import { bearer } from '@/Services/request'

type Token = string | null | undefined

const ADDRESS = BASE_URL + API_ENDPOINTS.user.fcmToken

/** From now on this phone gets the person's push messages. */
export async function addFcmToken(pushToken: string, token: Token): Promise<{ success: true }> {
  accepted(await FetchClient.post(ADDRESS, { token: pushToken }, bearer(token)))
  return { success: true }
}

export async function removeFcmToken(pushToken: string, token: Token): Promise<{ success: true }> {
  accepted(await FetchClient.delete(ADDRESS, bearer(token), { token: pushToken }))
  return { success: true }
}
