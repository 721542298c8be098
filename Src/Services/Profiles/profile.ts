import {
  type FieldPaths,
  fieldPaths,
  parseBoolean,
  readCount,
  readField,
  recordOrEmpty,
  textOrEmpty,
} from '@/Core/parsers'
import { normalizePermission, readAvatar, readIsPrivate, readNames } from '@/Core/person'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { MessageAudience, PagePermissions, PageRecord } from '@/Core/types'
import { parseTime } from '@/Services/timestamps'

/** A person or a page as the profile screens show them. */
export interface ProfileRecord {
  isPage: boolean
  /** The `user_id` of a person or the `page_id` of a page, as used in API calls. */
  key: string
  /** The numeric id of a page, which its posts use. */
  numericPageId?: string
  name: string
  username?: string
  image?: string
  bio?: string
  covers: string[]
  isVerified: boolean
  followers: number
  following: number
  friends: number
  about: AboutProfile
  isPrivate: boolean
  /** Who may open each list: "EVERYONE", "FRIENDS" or "ONLY_ME". */
  audienceByList: { followers: string; following: string; friends: string }
  takesFriendRequests: boolean
  takesMessagesFrom: MessageAudience
  /** The id of a page's owner, who gets the messages to the page. */
  ownerKey?: string
}

interface AboutProfile {
  website?: string
  location?: string
  district?: string
  bloodGroup?: string
  /** ISO time. */
  joinedAt?: string
  category?: string
  links: { platform: string; url: string }[]
}

/** The names that each value may have in the server's records; the first one with a value wins. */
const FIELDS = {
  username: fieldPaths('username user_name'),
  isVerified: fieldPaths('is_verified isVerified'),
  followers: fieldPaths('followers_count followersCount'),
  following: fieldPaths('following_count followingCount'),
  friends: fieldPaths('friends_count friendsCount'),
  website: fieldPaths('website website_url profile_url portfolio_url'),
  location: fieldPaths('location address'),
  owner: fieldPaths('ownerUserId owner.user_id owner.id ownerId'),
  joinedAt: fieldPaths('created_at createdAt'),
}

/** The first of these fields that is not blank. */
function firstFilledText(
  record: AnyRecord,
  ...candidates: (FieldPaths | string)[]
): string | undefined {
  for (const candidate of candidates) {
    const paths = typeof candidate === 'string' ? fieldPaths(candidate) : candidate
    for (const path of paths) {
      const value = textOrEmpty(readField(record, [path])).trim()
      if (value) return value
    }
  }
  return undefined
}

const MAX_COVERS = 3

/** Each cover is the URL of a photo, or "config:" and the JSON of a cover with a text. */
export function readCovers(record: AnyRecord): string[] {
  const isCover = (entry: unknown): entry is string => typeof entry === 'string' && !!entry.trim()
  const list = Array.isArray(record.cover_photos) ? record.cover_photos.filter(isCover) : []
  if (list.length) return list.slice(0, MAX_COVERS)
  return [record.cover_photo, record.cover_image, record.cover_photo_url]
    .filter(isCover)
    .slice(0, 1)
}

function readLinks({ social_links }: AnyRecord): AboutProfile['links'] {
  if (!Array.isArray(social_links)) return []
  return social_links
    .filter(isRecord)
    .map(({ platform, url }) => ({ platform: textOrEmpty(platform), url: textOrEmpty(url) }))
}

const parseAudience = (value: unknown) => textOrEmpty(value).toUpperCase() || 'EVERYONE'

/** Parses the record of a person or page, from the server or from the cache. */
export function parseProfile(record: AnyRecord, isPage: boolean): ProfileRecord {
  const count = (paths: FieldPaths) => readCount(record, paths)
  return {
    isPage,
    key: firstFilledText(record, isPage ? 'page_id' : 'user_id', 'id') ?? '',
    numericPageId: isPage ? firstFilledText(record, 'id page_id') : undefined,
    name: readNames(record)[0] ?? firstFilledText(record, FIELDS.username) ?? '',
    username: firstFilledText(record, FIELDS.username)?.replace(/^@+/, ''),
    image: readAvatar(record),
    bio: firstFilledText(record, 'bio'),
    covers: readCovers(record),
    isVerified: parseBoolean(readField(record, FIELDS.isVerified)) === true,
    followers: count(FIELDS.followers),
    following: count(FIELDS.following),
    friends: count(FIELDS.friends),
    about: {
      website: firstFilledText(record, FIELDS.website),
      location: firstFilledText(record, FIELDS.location),
      district: firstFilledText(record, 'district'),
      bloodGroup: firstFilledText(record, 'blood_group'),
      joinedAt: parseTime(firstFilledText(record, FIELDS.joinedAt)),
      category: isPage ? firstFilledText(record, 'category') : undefined,
      links: readLinks(record),
    },
    isPrivate: readIsPrivate(record) ?? false,
    audienceByList: {
      followers: parseAudience(record.who_can_see_followers),
      following: parseAudience(record.who_can_see_following),
      friends: parseAudience(record.who_can_see_friends),
    },
    takesFriendRequests: textOrEmpty(record.allow_friend_requests).toUpperCase() !== 'NO_ONE',
    takesMessagesFrom: normalizePermission(record.allow_messages_from),
    ownerKey: firstFilledText(record, FIELDS.owner),
  }
}

/** What the viewer may do for a page, according to the server. */
export function readPermissions(record: AnyRecord): PagePermissions & { isOwner: boolean } {
  const access = recordOrEmpty(record.currentUserAccess)
  const isOwner = parseBoolean(record.isOwner) === true
  const full_access = isOwner || parseBoolean(access.full_access) === true
  const hasRight = (name: string) => full_access || parseBoolean(access[name]) === true
  return {
    isOwner,
    full_access,
    can_manage_messages: hasRight('can_manage_messages'),
    can_create_posts: hasRight('can_create_posts'),
    can_manage_comments: hasRight('can_manage_comments'),
  }
}

/** Whether the person may do this for their page. True if the server lists no rights at all. */
export const hasPagePermission = (page: PageRecord, permission: keyof PagePermissions): boolean =>
  !page.currentUserAccess || readPermissions({ ...page })[permission]
