import { commentersOf } from '../comments/comments'
import type { World } from '../world/world'
import type { Post } from './post'
import { postsOf } from './posts'

const rankedAfterMs = 60 * 60 * 1000

export const countVotes = (post: Post) => post.otherVotes + post.voters.size

const scoreOf = (world: World, post: Post) => countVotes(post) + commentersOf(world, post.id).size

/** The ranked entries of a contest, best first. New entries are ranked after an hour. */
export function rankedEntries(world: World, contest: string): Post[] {
  const latestRanked = new Date(Date.now() - rankedAfterMs).toISOString()
  return postsOf(world)
    .where((post) => post.contest === contest && post.moderation_status === 'APPROVED')
    .filter((post) => post.created_at <= latestRanked)
    .map((post) => ({ post, score: scoreOf(world, post) }))
    .sort((a, b) => b.score - a.score || a.post.id - b.post.id)
    .map(({ post }) => post)
}

/** The one contest entry of a person or a page. For a page, it does not matter who posted it. */
export const findEntry = (
  world: World,
  contest: string,
  { author, page }: Pick<Post, 'page'> & { author?: number },
): Post | undefined =>
  postsOf(world).findFirst(
    (post) =>
      post.contest === contest &&
      post.page === page &&
      (page !== undefined || post.author === author) &&
      post.moderation_status !== 'DELETED',
  )

/** Votes, rank and score of a contest entry. */
export function contestStats(world: World, post: Post) {
  const rank = rankedEntries(world, post.contest ?? '').indexOf(post) + 1
  return {
    vote_count: countVotes(post),
    contestRank: rank || undefined,
    contestScore: scoreOf(world, post),
    contestUniqueCommenters: commentersOf(world, post.id).size,
  }
}
