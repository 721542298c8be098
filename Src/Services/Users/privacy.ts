import { API_ENDPOINTS } from '@/Core/Network'
import type { PrivacySettings } from '@/Core/types'
import { server } from '@/Services/server'

type Token = string | null | undefined

export async function getPrivacySettings(
  token: Token,
): Promise<{ success: true; responseObject: Partial<PrivacySettings> }> {
  const reply = await server.get<PrivacySettings>(API_ENDPOINTS.user.privacySettings, token)
  return { success: true, responseObject: reply.responseObject ?? (reply as object) }
}

export async function updatePrivacySettings(
  settings: Partial<PrivacySettings>,
  token: Token,
): Promise<{ success: true }> {
  await server.patch(API_ENDPOINTS.user.privacySettings, token, settings)
  return { success: true }
}
