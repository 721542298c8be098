import { API_ENDPOINTS, BASE_URL, FetchClient } from '@/Core/Network'
import type { PrivacySettings } from '@/Core/types'
import { accepted } from '@/Services/reply'
import { bearer } from '@/Services/request'

type Token = string | null | undefined

const ADDRESS = BASE_URL + API_ENDPOINTS.user.privacySettings

export async function getPrivacySettings(
  token: Token,
): Promise<{ success: true; responseObject: Partial<PrivacySettings> }> {
  const reply = accepted(await FetchClient.get<PrivacySettings>(ADDRESS, bearer(token)))
  return { success: true, responseObject: reply.responseObject ?? (reply as object) }
}

export async function updatePrivacySettings(
  settings: Partial<PrivacySettings>,
  token: Token,
): Promise<{ success: true }> {
  accepted(await FetchClient.patch(ADDRESS, settings, bearer(token)))
  return { success: true }
}
