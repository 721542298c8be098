import type { Actor } from '@/Core/ActiveProfile/ActiveProfile'
import { parseName, readField, textOrEmpty } from '@/Core/parsers'
import type { Id } from '@/Core/types'
import { AUTHOR_PATHS } from './postFields'
import { readUrl } from './postMedia'
import type { BackendPost, FeedUserDetails } from './records'

/** The name of an author if the server sends none. */
export const UNKNOWN_NAME = 'Unknown'

function readAuthorName(post: BackendPost): string {
  const name = parseName(readField(post, AUTHOR_PATHS.name))
  if (name !== undefined) return name
  const parts = [readField(post, AUTHOR_PATHS.firstName), readField(post, AUTHOR_PATHS.lastName)]
  return parseName(parts.map(textOrEmpty).filter(Boolean).join(' ')) || UNKNOWN_NAME
}

function parsePageId(post: BackendPost): Id | undefined {
  const reference = readField<Id>(post, AUTHOR_PATHS.pageRef)
  const isNumber = /^\d+$/.test(textOrEmpty(reference))
  return readField<Id>(post, AUTHOR_PATHS.pageId) ?? (isNumber ? Number(reference) : reference)
}

export function pickAuthorIdentity(post: BackendPost): FeedUserDetails {
  const is_page = Boolean(readField(post, AUTHOR_PATHS.pageRef))
  const pageId = parsePageId(post)
  const pageImage = readUrl(post, AUTHOR_PATHS.pageImage)
  return {
    image: pageImage || (is_page ? '' : readUrl(post, AUTHOR_PATHS.personImage)),
    name: readAuthorName(post),
    userId: is_page ? pageId : readField(post, AUTHOR_PATHS.userId),
    pageId,
    is_page,
    is_verified: readField(post, AUTHOR_PATHS.isVerified) ?? false,
    is_private_profile: readField(post, AUTHOR_PATHS.isPrivate) ?? false,
  }
}

/** The actor as the author of a new post. */
export const toAuthor = ({ isPage, pageId, userId, ...profile }: Actor): FeedUserDetails => ({
  name: profile.name,
  image: profile.image,
  is_verified: profile.isVerified,
  ...(isPage
    ? { pageId, is_page: true }
    : { userId: userId || undefined, is_private_profile: profile.isPrivate }),
})

type AuthorIds = Pick<FeedUserDetails, 'userId' | 'pageId' | 'is_page'>

/** The id of the page that published a post; `undefined` for a person's post. */
export function pageIdOf({ userId, pageId, is_page }: AuthorIds): string | undefined {
  const id = pageId ?? (is_page ? userId : undefined)
  return id === undefined || id === null || id === '' ? undefined : String(id)
}

/** Identifies an author in all lists. Has a prefix, as a page and a person can have the same id. */
export function authorKey(author: AuthorIds): string {
  const pageId = pageIdOf(author)
  if (pageId) return `page:${pageId}`
  return author.userId ? `person:${author.userId}` : ''
}
