import { avatarIn, namesIn, normalizePermission, privacyOf } from '@/Core/person'
import {
  type FieldPaths,
  fieldPaths,
  first,
  firstCount,
  flag,
  recordIn,
  textOf,
} from '@/Core/readers'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { MessageAudience, PagePermissions, PageRecord } from '@/Core/types'
import { isoTime } from '@/Services/timestamps'

/** A person or a page as the profile screens show them. */
export interface ProfileRecord {
  isPage: boolean
  /** The `user_id` of a person or the `page_id` of a page, as used in API calls. */
  key: string
  /** The numeric id of a page, which its posts use. */
  pageNumber?: string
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
  lists: { followers: string; following: string; friends: string }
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
function text(record: AnyRecord, ...candidates: (FieldPaths | string)[]): string | undefined {
  for (const candidate of candidates) {
    const places = typeof candidate === 'string' ? fieldPaths(candidate) : candidate
    for (const place of places) {
      const value = textOf(first(record, [place])).trim()
      if (value) return value
    }
  }
  return undefined
}

const COVERS = 3

/** Each cover is the URL of a photo, or "config:" and the JSON of a cover with a text. */
export function coversOf(record: AnyRecord): string[] {
  const isCover = (entry: unknown): entry is string => typeof entry === 'string' && !!entry.trim()
  const list = Array.isArray(record.cover_photos) ? record.cover_photos.filter(isCover) : []
  if (list.length) return list.slice(0, COVERS)
  return [record.cover_photo, record.cover_image, record.cover_photo_url]
    .filter(isCover)
    .slice(0, 1)
}

function linksOf({ social_links }: AnyRecord): AboutProfile['links'] {
  if (!Array.isArray(social_links)) return []
  return social_links
    .filter(isRecord)
    .map(({ platform, url }) => ({ platform: textOf(platform), url: textOf(url) }))
}

const listAudience = (value: unknown) => textOf(value).toUpperCase() || 'EVERYONE'

/** Parses the record of a person or page, from the server or from the cache. */
export function profileOf(record: AnyRecord, isPage: boolean): ProfileRecord {
  const count = (places: FieldPaths) => firstCount(record, places)
  return {
    isPage,
    key: text(record, isPage ? 'page_id' : 'user_id', 'id') ?? '',
    pageNumber: isPage ? text(record, 'id page_id') : undefined,
    name: namesIn(record)[0] ?? text(record, FIELDS.username) ?? '',
    username: text(record, FIELDS.username)?.replace(/^@+/, ''),
    image: avatarIn(record),
    bio: text(record, 'bio'),
    covers: coversOf(record),
    isVerified: flag(first(record, FIELDS.isVerified)) === true,
    followers: count(FIELDS.followers),
    following: count(FIELDS.following),
    friends: count(FIELDS.friends),
    about: {
      website: text(record, FIELDS.website),
      location: text(record, FIELDS.location),
      district: text(record, 'district'),
      bloodGroup: text(record, 'blood_group'),
      joinedAt: isoTime(text(record, FIELDS.joinedAt)),
      category: isPage ? text(record, 'category') : undefined,
      links: linksOf(record),
    },
    isPrivate: privacyOf(record) ?? false,
    lists: {
      followers: listAudience(record.who_can_see_followers),
      following: listAudience(record.who_can_see_following),
      friends: listAudience(record.who_can_see_friends),
    },
    takesFriendRequests: textOf(record.allow_friend_requests).toUpperCase() !== 'NO_ONE',
    takesMessagesFrom: normalizePermission(record.allow_messages_from),
    ownerKey: text(record, FIELDS.owner),
  }
}

/** What the viewer may do for a page, according to the server. */
export function rightsIn(record: AnyRecord): PagePermissions & { isOwner: boolean } {
  const access = recordIn(record.currentUserAccess)
  const isOwner = flag(record.isOwner) === true
  const full_access = isOwner || flag(access.full_access) === true
  const right = (name: string) => full_access || flag(access[name]) === true
  return {
    isOwner,
    full_access,
    can_manage_messages: right('can_manage_messages'),
    can_create_posts: right('can_create_posts'),
    can_manage_comments: right('can_manage_comments'),
  }
}

/** Whether the person may do this for their page. True if the server lists no rights at all. */
export const hasPagePermission = (page: PageRecord, right: keyof PagePermissions): boolean =>
  !page.currentUserAccess || rightsIn({ ...page })[right]
