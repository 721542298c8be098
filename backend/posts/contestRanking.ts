import { commentersOf } from '../comments/comments'
import type { ServerState } from '../state/serverState'
import type { Post } from './post'
import { postsOf } from './posts'

const rankedAfterMs = 60 * 60 * 1000

export const countVotes = (post: Post) => post.otherVotes + post.voters.size

const scoreOf = (state: ServerState, post: Post) =>
  countVotes(post) + commentersOf(state, post.id).size

/** The ranked entries of a contest, best first. New entries are ranked after an hour. */
export function rankEntries(state: ServerState, contest: string): Post[] {
  const latestRankedTime = new Date(Date.now() - rankedAfterMs).toISOString()
  return postsOf(state)
    .where((post) => post.contest === contest && post.moderation_status === 'APPROVED')
    .filter((post) => post.created_at <= latestRankedTime)
    .map((post) => ({ post, score: scoreOf(state, post) }))
    .sort((a, b) => b.score - a.score || a.post.id - b.post.id)
    .map(({ post }) => post)
}

/** The one contest entry of a person or a page. For a page, it does not matter who posted it. */
export const findContestEntry = (
  state: ServerState,
  contest: string,
  { author, page }: Pick<Post, 'page'> & { author?: number },
): Post | undefined =>
  postsOf(state).findFirst(
    (post) =>
      post.contest === contest &&
      post.page === page &&
      (page !== undefined || post.author === author) &&
      post.moderation_status !== 'DELETED',
  )

/** Votes, rank and score of a contest entry. */
export function contestStats(state: ServerState, post: Post) {
  const rank = rankEntries(state, post.contest ?? '').indexOf(post) + 1
  return {
    vote_count: countVotes(post),
    contestRank: rank || undefined,
    contestScore: scoreOf(state, post),
    contestUniqueCommenters: commentersOf(state, post.id).size,
  }
}
