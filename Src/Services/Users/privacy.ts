import { API_ENDPOINTS } from '@/Core/Network'
import { recordIn } from '@/Core/readers'
import type { PrivacySettings } from '@/Core/types'
import { server } from '@/Services/server'

export const getPrivacySettings = async (): Promise<Partial<PrivacySettings>> =>
  recordIn(await server.get(API_ENDPOINTS.user.privacySettings))

export async function updatePrivacySettings(settings: Partial<PrivacySettings>): Promise<void> {
  await server.patch(API_ENDPOINTS.user.privacySettings, settings)
}
