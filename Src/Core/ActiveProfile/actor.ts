import { resolveImageUrl } from '@/Core/Network/addresses'
import { avatarIn, namesIn, personId, privacyOf } from '@/Core/person'
import type { CurrentUserProfile, Id, PagePermissions } from '@/Core/types'
import type { ActivePage } from './selection'

/** What is known of the signed-in person, as far as their doings need it. */
interface ActingPerson {
  userId: string
  /** The other id, by which some lists know them. */
  number: string
  name: string
  image: string
  isVerified: boolean
  isPrivate: boolean
}

/** Whom the signed-in person acts as: themselves, or one of their pages. */
export interface Actor {
  isPage: boolean
  /** None while the person acts as themselves. */
  page?: ActivePage
  /** The number of that page, which goes with what is done in its name. */
  pageId?: number
  /** The signed-in person, also while they act as a page; empty for a guest. */
  userId: string
  /** How the addresses of the server name whom the person acts as. */
  key: string
  /** Under all of these ids lists and events know them. */
  ids: string[]
  name: string
  image: string
  isVerified: boolean
  /** Whether the person's own profile is for friends alone. */
  isPrivate: boolean
  /** What they may do in this name: everything, unless the server has said no. */
  rights: PagePermissions
}

const EVERYTHING: PagePermissions = {
  full_access: true,
  can_manage_messages: true,
  can_create_posts: true,
  can_manage_comments: true,
}

// Accounts that were never named are called "User".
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

/** The person themselves, or one of their pages. */
export interface Side {
  pageId?: Id
}

/** How what lies on this phone for each side apart is called; the person's own has the plain name. */
export const nameOnSide = (name: string, { pageId }: Side): string =>
  pageId === undefined ? name : `page-${pageId}/${name}`
