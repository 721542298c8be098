import type { Id } from '@/Core/types'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import { authorKey } from '@/Services/Posts/reading/postAuthor'
import type { FeedItem, FeedUserDetails, PostMedia } from '@/Services/Posts/reading/records'
import { restoreRows } from '@/Services/restoreRows'

/**
 * The functions below change a list of posts. Only a changed post becomes a new object, so that
 * only its card re-renders.
 */
type Posts = FeedItem[]
type PostFilter = (post: FeedItem) => boolean

export const hasPostKey =
  (key: string): PostFilter =>
  (post) =>
    getFeedItemStableKey(post) === key

export const isByAuthor =
  (author: string): PostFilter =>
  ({ userDetails }) =>
    authorKey(userDetails) === author

function changePosts(
  posts: Posts,
  matches: PostFilter,
  fieldsOf: (post: FeedItem) => Partial<FeedItem>,
): Posts {
  let hasChanged = false
  const changed = posts.map((post) => {
    if (!matches(post)) return post
    const fields = fieldsOf(post)
    const fieldNames = Object.keys(fields) as (keyof FeedItem)[]
    if (fieldNames.every((name) => fields[name] === post[name])) return post
    hasChanged = true
    return { ...post, ...fields }
  })
  return hasChanged ? changed : posts
}

/** The fields for the reactions to a post or to one of its photos. */
export type Reactions = Pick<
  FeedItem,
  'is_liked' | 'likeCount' | 'reaction_type' | 'reaction_counts'
>

export const changeReaction = (posts: Posts, key: string, reactions: Reactions): Posts =>
  changePosts(posts, hasPostKey(key), () => reactions)

/** The reactions to one photo or video of a post, in the same fields as those to the post. */
export const photoReactions = ({ _count, ...photo }: PostMedia): Reactions => ({
  is_liked: Boolean(photo.is_liked),
  likeCount: String(_count?.likes ?? 0),
  reaction_type: photo.reaction_type,
  reaction_counts: photo.reaction_counts,
})

export const changePhotoReaction = (
  posts: Posts,
  key: string,
  mediaId: Id,
  { likeCount, ...reactions }: Reactions,
): Posts =>
  changePosts(posts, hasPostKey(key), (post) => ({
    media: post.media?.map((photo) =>
      String(photo.id) === String(mediaId)
        ? { ...photo, ...reactions, _count: { ...photo._count, likes: Number(likeCount) } }
        : photo,
    ),
  }))

type Relation = Pick<FeedItem, 'is_following' | 'friendship_status'>

export const changeAuthorRelation = (
  posts: Posts,
  author: string,
  relation: Partial<Relation>,
): Posts =>
  changePosts(posts, isByAuthor(author), ({ is_following, friendship_status }) => ({
    is_following: relation.is_following ?? is_following,
    friendship_status: relation.friendship_status ?? friendship_status,
  }))

type AuthorProfile = Required<Pick<FeedUserDetails, 'name' | 'image' | 'is_verified'>>

export const changeAuthorProfile = (posts: Posts, author: string, profile: AuthorProfile): Posts =>
  changePosts(posts, isByAuthor(author), ({ userDetails: current }) => {
    const isSame =
      current.name === profile.name &&
      current.image === profile.image &&
      current.is_verified === profile.is_verified
    return isSame ? {} : { userDetails: { ...current, ...profile } }
  })

export const changeVote = (posts: Posts, key: string, voted: boolean, count: number): Posts =>
  changePosts(posts, hasPostKey(key), () => ({ is_contest_voted: voted, voteCount: String(count) }))

export const changeViews = (posts: Posts, key: string, count: number): Posts =>
  changePosts(posts, hasPostKey(key), () => ({ viewCount: String(count) }))

/** Adds `delta` to a post's comment count. `postId`: its numeric id, which comments use. */
export const changeCommentCount = (posts: Posts, postId: string, delta: number): Posts =>
  changePosts(
    posts,
    ({ id }) => String(id) === postId,
    ({ commentCount }) => ({
      commentCount: String(Math.max(0, (Number(commentCount) || 0) + delta)),
    }),
  )

export const changePin = (posts: Posts, key: string, isPinned: boolean): Posts =>
  changePosts(posts, hasPostKey(key), () => ({ is_pinned: isPinned }))

/** Updates a post from a newer record, except whether it is sponsored: that differs per list. */
export const mergeNewerPost = (posts: Posts, newer: FeedItem): Posts =>
  changePosts(posts, hasPostKey(getFeedItemStableKey(newer)), ({ isSponsored, sponsoredMeta }) => ({
    // Clear the old `images`: if all photos were deleted, `newer` has none to replace them.
    ...(newer.media && { images: undefined }),
    ...newer,
    isSponsored,
    sponsoredMeta,
  }))

export const removePosts = (posts: Posts, matches: PostFilter): Posts =>
  posts.some(matches) ? posts.filter((post) => !matches(post)) : posts

/**
 * Puts removed posts back into `posts`, the current list. `before`: the list before the removal.
 */
export const restorePosts = (posts: Posts, before: Posts, matches: PostFilter): Posts =>
  restoreRows(posts, before, matches, getFeedItemStableKey)
