import { API_ENDPOINTS, beforeSending } from '@/Core/Network'
import { normalizePermission } from '@/Core/person'
import { flag, id, listOf, text } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { requireParsed } from '@/Services/requireParsed'
import { server } from '@/Services/server'
import { justSaved } from './justSaved'

/** Who can see and contact the account. Values that the app does not know are kept as they are. */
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

/** Turns the older value "FRIENDS" into "FRIENDS_ONLY". Unknown values are kept as they are. */
function messagesFrom(value: unknown): string {
  const raw = text(value) || EVERYONE
  const known = normalizePermission(raw)
  return known === 'FRIENDS_ONLY' || known === raw.toUpperCase() ? known : raw
}

/** `undefined` if the response has no settings: defaults could overwrite the real ones later. */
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

/** The settings as the server has them. They may lack a change that was just saved. */
export const askPrivacySettings = async (): Promise<PrivacySettings> =>
  requireParsed(privacyIn(await server.get(API_ENDPOINTS.user.privacySettings)))

/**
 * The server's settings, merged with recent changes from this phone. The server may still send the
 * old values, and the next save, which sends all settings, would restore them.
 */
export const getPrivacySettings = async (): Promise<PrivacySettings> =>
  requireParsed(privacyIn({ ...(await askPrivacySettings()), ...justSaved() }))

/**
 * Applies `change` to the latest settings, so that changes from another phone are not undone. Sends
 * all settings: the server resets missing ones to their defaults.
 */
export async function updatePrivacySettings(
  change: (prev: PrivacySettings) => PrivacySettings,
): Promise<PrivacySettings> {
  const settings = change(await beforeSending(getPrivacySettings()))
  await server.patch(API_ENDPOINTS.user.privacySettings, settings)
  return settings
}
