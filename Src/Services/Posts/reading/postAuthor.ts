import type { Actor } from '@/Core/ActiveProfile/ActiveProfile'
import { first, shortName, textOf } from '@/Core/readers'
import type { Id } from '@/Core/types'
import { AUTHOR } from './postFields'
import { urlAt } from './postMedia'
import type { BackendPost, FeedUserDetails } from './records'

/** The name of an author if the server sends none. */
export const NAMELESS = 'Unknown'

function nameOf(post: BackendPost): string {
  const name = shortName(first(post, AUTHOR.name))
  if (name !== undefined) return name
  const parts = [first(post, AUTHOR.firstName), first(post, AUTHOR.lastName)]
  return shortName(parts.map(textOf).filter(Boolean).join(' ')) || NAMELESS
}

function pageIdOf(post: BackendPost): Id | undefined {
  const reference = first<Id>(post, AUTHOR.pageRef)
  const isNumber = /^\d+$/.test(textOf(reference))
  return first<Id>(post, AUTHOR.pageId) ?? (isNumber ? Number(reference) : reference)
}

export function pickAuthorIdentity(post: BackendPost): FeedUserDetails {
  const is_page = Boolean(first(post, AUTHOR.pageRef))
  const pageId = pageIdOf(post)
  const pageImage = urlAt(post, AUTHOR.pageImage)
  return {
    image: pageImage || (is_page ? '' : urlAt(post, AUTHOR.personImage)),
    name: nameOf(post),
    userId: is_page ? pageId : first(post, AUTHOR.userId),
    pageId,
    is_page,
    is_verified: first(post, AUTHOR.isVerified) ?? false,
    is_private_profile: first(post, AUTHOR.isPrivate) ?? false,
  }
}

/** The actor as the author of a new post. */
export const authorOf = ({ isPage, pageId, userId, ...profile }: Actor): FeedUserDetails => ({
  name: profile.name,
  image: profile.image,
  is_verified: profile.isVerified,
  ...(isPage
    ? { pageId, is_page: true }
    : { userId: userId || undefined, is_private_profile: profile.isPrivate }),
})

type AuthorIds = Pick<FeedUserDetails, 'userId' | 'pageId' | 'is_page'>

/** The id of the page that published a post; `undefined` for a person's post. */
export function pageOf({ userId, pageId, is_page }: AuthorIds): string | undefined {
  const id = pageId ?? (is_page ? userId : undefined)
  return id === undefined || id === null || id === '' ? undefined : String(id)
}

/** Identifies an author in all lists. Has a prefix, as a page and a person can have the same id. */
export function authorKey(author: AuthorIds): string {
  const page = pageOf(author)
  if (page) return `page:${page}`
  return author.userId ? `person:${author.userId}` : ''
}
