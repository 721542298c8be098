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

const recordOf = (value: unknown) => (isRecord(value) ? value : undefined)

/** The user id of a post's author; null for a page, whose numeric id may also be a user's. */
function authorOf(post: AnyRecord): string | null {
  const details = recordOf(post.userDetails)
  if (details?.is_page) return null
  const id = details?.userId ?? personId(recordOf(post.user)) ?? post.author_user_id ?? null
  return id === null ? null : String(id)
}

function patchPosts(posts: unknown, authorId: string, patch: AuthorPatch): unknown {
  const isMeant = (post: unknown): post is AnyRecord =>
    isRecord(post) && authorOf(post) === authorId
  if (!Array.isArray(posts) || !posts.some(isMeant)) return posts
  return posts.map((post) => {
    if (!isMeant(post)) return post
    const user = recordOf(post.user)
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
  const inList = (posts: unknown) => patchPosts(posts, String(authorId), patch)
  patchCachedFeeds(inList)
  patchCache(CACHE_KEYS.feels, inList)
  patchCacheEntries(CACHE_KEYS.profilePosts, authorId, inList)
}
