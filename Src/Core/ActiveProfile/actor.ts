import { resolveImageUrl } from '@/Core/Network/baseUrls'
import { personId, readAvatar, readIsPrivate, readNames } from '@/Core/person'
import type { CurrentUserProfile, Id, PagePermissions } from '@/Core/types'
import type { ActivePage } from './selection'

/** The fields of the signed-in person that an actor is made of. */
interface PersonFields {
  userId: string
  /** The numeric id, which some lists use instead of the text id. */
  numericId: string
  name: string
  image: string
  isVerified: boolean
  isPrivate: boolean
}

/** Whom the signed-in person acts as: themselves, or one of their pages. */
export interface Actor {
  isPage: boolean
  /** `undefined` while the person acts as themselves. */
  page?: ActivePage
  /**
   * The page's numeric id, sent when the person posts, comments, reacts or writes messages as the
   * page.
   */
  pageId?: number
  /** The signed-in person, also while they act as a page; empty for a guest. */
  userId: string
  /** The actor's id in the server's paths. */
  key: string
  /** All ids that lists and events may use for the actor. */
  ids: string[]
  name: string
  image: string
  isVerified: boolean
  /** Whether the person's own profile is private, also while they act as a page. */
  isPrivate: boolean
  /** The person's permissions as this actor: all of them, unless the server has restricted them. */
  rights: PagePermissions
}

const ALL_PERMISSIONS: PagePermissions = {
  full_access: true,
  can_manage_messages: true,
  can_create_posts: true,
  can_manage_comments: true,
}

// Skips "User", the placeholder for accounts without a name.
const displayName = (person: CurrentUserProfile): string =>
  [...readNames(person), person.username].find(
    (name) => name?.trim() && name.toLowerCase() !== 'user',
  ) ?? ''

export function readPersonFields(person: CurrentUserProfile | null | undefined): PersonFields {
  const { id } = person ?? {}
  return {
    userId: personId(person) ?? '',
    numericId: id === undefined ? '' : String(id),
    name: person ? displayName(person) : '',
    image: resolveImageUrl(readAvatar(person)),
    isVerified: Boolean(person?.is_verified ?? person?.isVerified),
    isPrivate: readIsPrivate(person) ?? false,
  }
}

const uniqueIds = (...ids: unknown[]): string[] => [
  ...new Set(ids.flatMap((id) => (id === undefined || id === null || id === '' ? [] : String(id)))),
]

export function createActor(person: PersonFields, page?: ActivePage): Actor {
  const { numericId, ...sharedFields } = person
  if (!page) {
    const ids = uniqueIds(sharedFields.userId, numericId)
    return {
      ...sharedFields,
      isPage: false,
      key: sharedFields.userId,
      ids,
      rights: ALL_PERMISSIONS,
    }
  }
  const { id, page_id, name, image, is_verified } = page
  return {
    isPage: true,
    page,
    pageId: id ?? (page_id ? Number(page_id) : undefined),
    userId: sharedFields.userId,
    key: String(page_id ?? id),
    ids: uniqueIds(page_id, id),
    name: name ?? '',
    image: resolveImageUrl(image),
    isVerified: Boolean(is_verified),
    isPrivate: sharedFields.isPrivate,
    rights: page.rights ?? ALL_PERMISSIONS,
  }
}

/** One of the person's pages; without `pageId`, the person themselves. */
export interface ActorRef {
  pageId?: Id
}

/** The storage key for an actor's data, such as drafts: `name`, with a prefix if it is a page. */
export const actorKey = (name: string, { pageId }: ActorRef): string =>
  pageId === undefined ? name : `page-${pageId}/${name}`
