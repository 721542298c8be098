import { API_ENDPOINTS } from '@/Core/Network'
import { normalizePermission } from '@/Core/person'
import { flag, id, listOf, text } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import type { MessageAudience } from '@/Core/types'
import { server } from '@/Services/server'
import { usable } from '@/Services/usable'

/** Who sees the account and may turn to it. Values that the app does not know stay as they are. */
export interface PrivacySettings {
  is_private_profile: boolean
  allow_messages_from: MessageAudience
  allow_friend_requests: string
  who_can_see_followers: string
  who_can_see_following: string
  who_can_see_friends: string
  /** The ids of the categories that the feed leaves out. */
  feed_filter_categories: string[]
}

const EVERYONE = 'EVERYONE'

/** Nothing when the answer speaks of something else: a guess would be saved as the person's word. */
export function privacyIn(answer: unknown): PrivacySettings | undefined {
  if (!isRecord(answer) || flag(answer.is_private_profile) === undefined) return undefined
  const audience = (name: keyof PrivacySettings) => text(answer[name]) || EVERYONE
  return {
    is_private_profile: flag(answer.is_private_profile) ?? false,
    allow_messages_from: normalizePermission(answer.allow_messages_from),
    allow_friend_requests: audience('allow_friend_requests'),
    who_can_see_followers: audience('who_can_see_followers'),
    who_can_see_following: audience('who_can_see_following'),
    who_can_see_friends: audience('who_can_see_friends'),
    feed_filter_categories: (listOf(id)(answer.feed_filter_categories) ?? []).map(String),
  }
}

export const getPrivacySettings = async (): Promise<PrivacySettings> =>
  usable(privacyIn(await server.get(API_ENDPOINTS.user.privacySettings)))

/** Only what is given changes. */
export async function updatePrivacySettings(changes: Partial<PrivacySettings>): Promise<void> {
  await server.patch(API_ENDPOINTS.user.privacySettings, changes)
}
