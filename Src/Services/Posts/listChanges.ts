import type { Id } from '@/Core/types'
import { takeBack } from '@/Services/takeBack'
import { getFeedItemStableKey } from './mapPost'
import { authorKey } from './postAuthor'
import { normalizeReactionCounts, normalizeReactionTypeValue } from './reactions'
import type { FeedItem, PostMedia, ReactionCount } from './records'

/**
 * How a list of posts follows what a card tells it. A record that changes is replaced and all
 * others stay the same objects, so that only the cards that changed are drawn again.
 */
type Posts = FeedItem[]
type Which = (post: FeedItem) => boolean

export const isPost =
  (key: string): Which =>
  (post) =>
    getFeedItemStableKey(post) === key

export const isBy =
  (author: string): Which =>
  ({ userDetails }) =>
    authorKey(userDetails) === author

const change = (
  posts: Posts,
  which: Which,
  fields: (post: FeedItem) => Partial<FeedItem>,
): Posts =>
  posts.some(which)
    ? posts.map((post) => (which(post) ? { ...post, ...fields(post) } : post))
    : posts

type Reacted = Pick<FeedItem, 'is_liked' | 'likeCount' | 'reaction_type' | 'reaction_counts'>

function reacted(
  before: Reacted,
  liked: boolean,
  reactionType: string | null,
  reactionCounts?: ReactionCount[],
): Reacted {
  const counts = reactionCounts && normalizeReactionCounts(reactionCounts, 0)
  const one = Number(liked) - Number(before.is_liked)
  const type = normalizeReactionTypeValue(reactionType || before.reaction_type) ?? 'LOVE'
  return {
    is_liked: liked,
    reaction_type: liked ? type : null,
    reaction_counts: counts ?? before.reaction_counts,
    likeCount: String(
      counts?.length
        ? counts.reduce((sum, { count }) => sum + count, 0)
        : Math.max(0, (Number(before.likeCount) || 0) + one),
    ),
  }
}

export const changeReaction = (
  posts: Posts,
  key: string,
  liked: boolean,
  reactionType: string | null,
  reactionCounts?: ReactionCount[],
): Posts => change(posts, isPost(key), (post) => reacted(post, liked, reactionType, reactionCounts))

/** What people think of one photo or video of a post, apart from the post itself. */
export const photoReactions = ({ _count, ...photo }: PostMedia): Reacted => ({
  is_liked: Boolean(photo.is_liked),
  likeCount: String(_count?.likes ?? 0),
  reaction_type: photo.reaction_type,
  reaction_counts: photo.reaction_counts,
})

/** The number of likes counts by itself: the server sends no kinds with a photo, only their sum. */
export const changePhotoReaction = (
  posts: Posts,
  key: string,
  mediaId: Id,
  liked: boolean,
  reactionType: string | null,
): Posts =>
  change(posts, isPost(key), (post) => ({
    media: post.media?.map((photo) => {
      if (String(photo.id) !== String(mediaId)) return photo
      const { likeCount, ...now } = reacted(photoReactions(photo), liked, reactionType)
      return { ...photo, ...now, _count: { ...photo._count, likes: Number(likeCount) } }
    }),
  }))

type Bond = Pick<FeedItem, 'is_following' | 'friendship_status'>

export const changeAuthor = (posts: Posts, author: string, bond: Bond): Posts =>
  change(posts, isBy(author), () => bond)

export const changeVote = (posts: Posts, key: string, voted: boolean, count: number): Posts =>
  change(posts, isPost(key), () => ({ is_contest_voted: voted, voteCount: String(count) }))

export const changeViews = (posts: Posts, key: string, count: number): Posts =>
  change(posts, isPost(key), () => ({ viewCount: String(count) }))

export const changeComments = (posts: Posts, key: string, by: number): Posts =>
  change(posts, isPost(key), ({ commentCount }) => ({
    commentCount: String(Math.max(0, (Number(commentCount) || 0) + by)),
  }))

export const changePin = (posts: Posts, key: string, isPinned: boolean): Posts =>
  change(posts, isPost(key), () => ({ is_pinned: isPinned }))

/** Takes over a post that was loaded again. Whether it is promoted belongs to its place in a list. */
export const renew = (posts: Posts, fresh: FeedItem): Posts =>
  change(posts, isPost(getFeedItemStableKey(fresh)), ({ isSponsored, sponsoredMeta }) => ({
    ...fresh,
    isSponsored,
    sponsoredMeta,
  }))

export const without = (posts: Posts, which: Which): Posts =>
  posts.some(which) ? posts.filter((post) => !which(post)) : posts

/** Undoes `without`. `before` is the list as it was then; it may have changed or grown since. */
export const putBack = (posts: Posts, before: Posts, which: Which): Posts =>
  takeBack(posts, before, which, getFeedItemStableKey)
