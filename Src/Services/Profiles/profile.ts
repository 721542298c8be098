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
  /** The `user_id` of a person, the `page_id` of a page; calls about them use it. */
  key: string
  /** The number of a page, by which its posts name it. */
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
  /** Whom to write to about a page. */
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

/** Where the server's records hold each value; the first name that holds one wins. */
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

/** A text that says something, or nothing. */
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

/** An entry is an address, or "config:" followed by the JSON of a drawn cover. */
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

/** Reads a person's or a page's record, fresh from the server or as the phone has kept it. */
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

/** What the server lets the viewer do for a page. */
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

/** Whether the person may do this for a page of theirs. Only a clear no of the server counts. */
export const hasPagePermission = (page: PageRecord, right: keyof PagePermissions): boolean =>
  !page.currentUserAccess || rightsIn({ ...page })[right]
