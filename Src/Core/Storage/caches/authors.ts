import { personId } from '@/Core/person'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { FriendshipStatus, Id } from '@/Core/types'
import { patchCache, patchCacheEntries } from './cacheStorage'
import { patchCachedFeeds } from './feed'
import { CACHE_KEYS } from './keys'

/** The viewer's relation to an author. */
interface AuthorPatch {
  is_following?: boolean
  friendship_status?: FriendshipStatus
  friendship_id?: number
}

const asRecord = (value: unknown) => (isRecord(value) ? value : undefined)

/** The user id of a post's author; null for a page, whose numeric id may also be a user's. */
function authorIdOf(post: AnyRecord): string | null {
  const details = asRecord(post.userDetails)
  if (details?.is_page) return null
  const id = details?.userId ?? personId(asRecord(post.user)) ?? post.author_user_id ?? null
  return id === null ? null : String(id)
}

function patchPosts(posts: unknown, authorId: string, patch: AuthorPatch): unknown {
  const isByAuthor = (post: unknown): post is AnyRecord =>
    isRecord(post) && authorIdOf(post) === authorId
  if (!Array.isArray(posts) || !posts.some(isByAuthor)) return posts
  return posts.map((post) => {
    if (!isByAuthor(post)) return post
    const user = asRecord(post.user)
    if (!user) return { ...post, ...patch }
    return {
      ...post,
      ...patch,
      user: {
        ...user,
        is_following: patch.is_following ?? user.is_following,
        friendship_status: patch.friendship_status ?? user.friendship_status,
      },
    }
  })
}

/** Patches the posts of one author in every cached list of posts. */
export function patchAuthorInCachedPosts(authorId: Id, patch: AuthorPatch): void {
  const patchList = (posts: unknown) => patchPosts(posts, String(authorId), patch)
  patchCachedFeeds(patchList)
  patchCache(CACHE_KEYS.feels, patchList)
  patchCacheEntries(CACHE_KEYS.profilePosts, authorId, patchList)
}
