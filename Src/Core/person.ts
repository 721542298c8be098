import {
  fieldPaths,
  listParser,
  nonEmptyText,
  parseBoolean,
  parseFields,
  parseId,
  parseName,
  parseNumber,
  parseText,
  readField,
  recordOrEmpty,
} from './parsers'
import type { CurrentUserProfile, Id, MessageAudience } from './types'

/** The id to compare people by: the text id, else the number as a string. */
export function personId(person?: { user_id?: Id | null; id?: Id | null } | null): string | null {
  const id = person?.user_id ?? person?.id
  return id === undefined || id === null ? null : String(id)
}

const PICTURE_PATHS = fieldPaths('image photo_url profile_image avatar_url avatar')

/** The picture of a person or a page, whatever the server calls it. */
export const readAvatar = (record: unknown): string | undefined =>
  readField(record, PICTURE_PATHS, nonEmptyText)

const FULL_NAME_PATHS = fieldPaths('name full_name fullName')
const NAME_PART_PATHS = [fieldPaths('first_name firstName'), fieldPaths('last_name lastName')]

/** All names of a person or a page, whatever fields the server uses; without the username. */
export function readNames(record: unknown): string[] {
  const fullNames = FULL_NAME_PATHS.flatMap((path) => readField(record, [path], nonEmptyText) ?? [])
  const parts = NAME_PART_PATHS.flatMap((paths) => readField(record, paths, nonEmptyText) ?? [])
  return parts.length ? [...fullNames, parts.join(' ')] : fullNames
}

/** Who may message a person, for all values that the server uses. Unknown ones mean everyone. */
export function normalizePermission(value: unknown): MessageAudience {
  const name = nonEmptyText(value)?.toUpperCase() ?? ''
  if (['FRIENDS', 'FRIENDS_ONLY'].includes(name)) return 'FRIENDS_ONLY'
  return ['NO_ONE', 'DISABLED', 'NONE'].includes(name) ? 'NO_ONE' : 'EVERYONE'
}

const PRIVACY_FIELDS = ['is_private_profile', 'is_private', 'isPrivate', 'is_locked']

/** Whether a profile is private; undefined where the record does not say. */
export function readIsPrivate(record: unknown): boolean | undefined {
  const values = PRIVACY_FIELDS.flatMap((field) => parseBoolean(recordOrEmpty(record)[field]) ?? [])
  return values.length ? values.includes(true) : undefined
}

/** The privacy under all its field names: merged into a record, it replaces every old value. */
export const privacyFields = (isPrivate: boolean) =>
  Object.fromEntries(PRIVACY_FIELDS.map((field) => [field, isPrivate]))

const FIELD_PARSERS = [
  [parseNumber, 'id latitude longitude followers_count following_count friends_count posts_count'],
  [parseText, 'user_id email phone_number country'],
  [parseName, 'username user_name name full_name fullName first_name last_name firstName lastName'],
  [parseText, 'image profile_image photo_url avatar_url avatar cover_photo bio gender blood_group'],
  [
    parseText,
    'date_of_birth website location district created_at last_active_at app_lock_updated_at',
  ],
  [parseText, 'allow_messages_from allow_friend_requests verification_status'],
  [
    parseText,
    'verification_subscription_state verification_badge_plan verification_badge_expires_at',
  ],
  [
    parseBoolean,
    'is_verified is_private_profile is_private isPrivate isProfileComplete app_lock_enabled',
  ],
  [listParser(parseText), 'cover_photos'],
  [listParser(parseId), 'feed_filter_categories'],
] as const satisfies Parameters<typeof parseFields>[1]

/**
 * Normalises the server's record of the signed-in person. Later records are merged into it, so
 * aliases are mapped to one field name.
 */
export function parseCurrentUser(raw: unknown): CurrentUserProfile {
  const person = parseFields(recordOrEmpty(raw), FIELD_PARSERS)
  const [name] = readNames(person)
  const image = readAvatar(person)
  if (name) person.name = name
  // A picture field that is null or empty means that the picture was removed.
  if (PICTURE_PATHS.flat().some((field) => person[field] !== undefined))
    person.image = image ?? null
  if (!person.username && person.user_name) person.username = person.user_name
  const isPrivate = readIsPrivate(person)
  return isPrivate === undefined ? person : { ...person, ...privacyFields(isPrivate) }
}
