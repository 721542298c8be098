import { resolveImageUrl } from '@/Core/Network/addresses'
import { avatarIn, namesIn, personId, privacyOf } from '@/Core/person'
import type { CurrentUserProfile, Id, PagePermissions } from '@/Core/types'
import type { ActivePage } from './selection'

/** The fields of the signed-in person that an actor is made of. */
interface ActingPerson {
  userId: string
  /** The numeric id, which some lists use instead of the text id. */
  number: string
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

const EVERYTHING: PagePermissions = {
  full_access: true,
  can_manage_messages: true,
  can_create_posts: true,
  can_manage_comments: true,
}

// Skips "User", the placeholder for accounts without a name.
const nameOf = (person: CurrentUserProfile): string =>
  [...namesIn(person), person.username].find(
    (name) => name?.trim() && name.toLowerCase() !== 'user',
  ) ?? ''

export function actingPerson(person: CurrentUserProfile | null | undefined): ActingPerson {
  const { id } = person ?? {}
  return {
    userId: personId(person) ?? '',
    number: id === undefined ? '' : String(id),
    name: person ? nameOf(person) : '',
    image: resolveImageUrl(avatarIn(person)),
    isVerified: Boolean(person?.is_verified ?? person?.isVerified),
    isPrivate: privacyOf(person) ?? false,
  }
}

const known = (...ids: unknown[]): string[] => [
  ...new Set(ids.flatMap((id) => (id === undefined || id === null || id === '' ? [] : String(id)))),
]

export function actorOf(person: ActingPerson, page?: ActivePage): Actor {
  const { number, ...own } = person
  if (!page) {
    const ids = known(own.userId, number)
    return { ...own, isPage: false, key: own.userId, ids, rights: EVERYTHING }
  }
  const { id, page_id, name, image, is_verified } = page
  return {
    isPage: true,
    page,
    pageId: id ?? (page_id ? Number(page_id) : undefined),
    userId: own.userId,
    key: String(page_id ?? id),
    ids: known(page_id, id),
    name: name ?? '',
    image: resolveImageUrl(image),
    isVerified: Boolean(is_verified),
    isPrivate: own.isPrivate,
    rights: page.rights ?? EVERYTHING,
  }
}

/** One of the person's pages; without `pageId`, the person themselves. */
export interface Side {
  pageId?: Id
}

/** The storage key for an actor's data, such as drafts: `name`, with a prefix if it is a page. */
export const nameOnSide = (name: string, { pageId }: Side): string =>
  pageId === undefined ? name : `page-${pageId}/${name}`
