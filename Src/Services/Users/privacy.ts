import { API_ENDPOINTS, beforeSending } from '@/Core/Network'
import { normalizePermission } from '@/Core/person'
import { flag, id, listOf, text } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { requireParsed } from '@/Services/requireParsed'
import { server } from '@/Services/server'
import { justSaved } from './justSaved'

/** Who sees the account and may turn to it. Values that the app does not know stay as they are. */
export interface PrivacySettings {
  is_private_profile: boolean
  allow_messages_from: string
  allow_friend_requests: string
  who_can_see_followers: string
  who_can_see_following: string
  who_can_see_friends: string
  /** The ids of the categories that the feed leaves out. */
  feed_filter_categories: string[]
}

const EVERYONE = 'EVERYONE'

const NAMES: readonly (keyof PrivacySettings)[] = [
  'is_private_profile',
  'allow_messages_from',
  'allow_friend_requests',
  'who_can_see_followers',
  'who_can_see_following',
  'who_can_see_friends',
  'feed_filter_categories',
]

/** By its present word where the server has an older one. */
function messagesFrom(value: unknown): string {
  const raw = text(value) || EVERYONE
  const known = normalizePermission(raw)
  return known === 'FRIENDS_ONLY' || known === raw.toUpperCase() ? known : raw
}

/** Nothing when the answer speaks of something else: a guess would be saved as the person's word. */
export function privacyIn(answer: unknown): PrivacySettings | undefined {
  if (!isRecord(answer) || !NAMES.some((name) => name in answer)) return undefined
  const audience = (name: keyof PrivacySettings) => text(answer[name]) || EVERYONE
  return {
    is_private_profile: flag(answer.is_private_profile) ?? false,
    allow_messages_from: messagesFrom(answer.allow_messages_from),
    allow_friend_requests: audience('allow_friend_requests'),
    who_can_see_followers: audience('who_can_see_followers'),
    who_can_see_following: audience('who_can_see_following'),
    who_can_see_friends: audience('who_can_see_friends'),
    feed_filter_categories: (listOf(id)(answer.feed_filter_categories) ?? []).map(String),
  }
}

/** As the server gives them, which may be a moment behind. */
export const askPrivacySettings = async (): Promise<PrivacySettings> =>
  requireParsed(privacyIn(await server.get(API_ENDPOINTS.user.privacySettings)))

/** What was just saved here counts, or the next save would undo it: all of them go out each time. */
export const getPrivacySettings = async (): Promise<PrivacySettings> =>
  requireParsed(privacyIn({ ...(await askPrivacySettings()), ...justSaved() }))

/**
 * Changes what the server has by now, so that nothing is undone that another phone has changed: it
 * wants all settings, and takes a missing one for its usual value.
 */
export async function updatePrivacySettings(
  change: (prev: PrivacySettings) => PrivacySettings,
): Promise<PrivacySettings> {
  const settings = change(await beforeSending(getPrivacySettings()))
  await server.patch(API_ENDPOINTS.user.privacySettings, settings)
  return settings
}
