import { serverNow } from '@/Core/Network'
import type { FeedItem } from '@/Services/Posts/reading/records'
import type { Contest } from './contest'

type Times = Pick<Contest, 'status' | 'endDate'>

/** Negative once the contest is over; `undefined` if its end is unknown. */
export function getMillisecondsRemaining(endDate?: string, now = serverNow()): number | undefined {
  const remaining = Date.parse(endDate ?? '') - now
  return Number.isNaN(remaining) ? undefined : remaining
}

export const hasEnded = (endDate?: string, now = serverNow()): boolean =>
  (getMillisecondsRemaining(endDate, now) ?? 1) <= 0

/** False for a contest without an end date. */
export const isContestLive = ({ status, endDate }: Times, now = serverNow()): boolean =>
  status === 'APPROVED' && (getMillisecondsRemaining(endDate, now) ?? 0) > 0

/** The person who looks at the contests, and the page that they act as, if any. */
interface ContestViewer {
  userId?: number
  pageId?: number
}

/** A contest that awaits approval shows only to its submitter, while they act as its host. */
export const isContestPendingVisibleForOwner = (
  { status, endDate, creatorId, pageId }: Times & Pick<Contest, 'creatorId' | 'pageId'>,
  viewer: ContestViewer,
  now = serverNow(),
): boolean =>
  status === 'PENDING' &&
  !hasEnded(endDate, now) &&
  creatorId !== undefined &&
  creatorId === viewer.userId &&
  pageId === viewer.pageId

const computeContestScore = ({
  contestScore,
  voteCount,
}: Pick<FeedItem, 'contestScore' | 'voteCount'>): number =>
  Number.isFinite(contestScore) ? Number(contestScore) : Number(voteCount) || 0

export interface ContestLeaderboardRow {
  entry: FeedItem
  rank: number
  score: number
}

/** Entries ranked by the server come first; the others follow by score and get the next ranks. */
export function rankEntries(entries: readonly FeedItem[]): ContestLeaderboardRow[] {
  const rows = entries.map((entry) => ({
    entry,
    rank: Math.max(0, Number(entry.contestRank) || 0),
    score: computeContestScore(entry),
  }))
  const ranked = rows.filter(({ rank }) => rank).sort((a, b) => a.rank - b.rank)
  const others = rows.filter(({ rank }) => !rank).sort((a, b) => b.score - a.score)
  const lastRank = ranked.at(-1)?.rank ?? 0
  return [...ranked, ...others.map((row, index) => ({ ...row, rank: lastRank + index + 1 }))]
}
