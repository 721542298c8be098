import { serverNow } from '@/Core/Network'
import type { FeedItem } from '@/Services/Posts/reading/records'
import type { Contest } from './contest'

type Times = Pick<Contest, 'status' | 'endDate'>

/** Negative once it is over; nothing when nobody knows its end. */
export function getMillisecondsRemaining(endDate?: string, now = serverNow()): number | undefined {
  const remaining = Date.parse(endDate ?? '') - now
  return Number.isNaN(remaining) ? undefined : remaining
}

export const hasEnded = (endDate?: string, now = serverNow()): boolean =>
  (getMillisecondsRemaining(endDate, now) ?? 1) <= 0

/** Whether it stands among the live ones. Without an end it does not. */
export const isContestLive = ({ status, endDate }: Times, now = serverNow()): boolean =>
  status === 'APPROVED' && (getMillisecondsRemaining(endDate, now) ?? 0) > 0

/** Who looks at the contests: a person, and the page that they act as. */
interface ContestViewer {
  userId?: number
  pageId?: number
}

/** A contest that waits shows to who submitted it, while they act as the one they did it for. */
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

/** Those whom the server has ranked first, then the others by score; these take the places that follow. */
export function rankEntries(entries: readonly FeedItem[]): ContestLeaderboardRow[] {
  const rows = entries.map((entry) => ({
    entry,
    rank: Math.max(0, Number(entry.contestRank) || 0),
    score: computeContestScore(entry),
  }))
  const ranked = rows.filter(({ rank }) => rank).sort((one, other) => one.rank - other.rank)
  const others = rows.filter(({ rank }) => !rank).sort((one, other) => other.score - one.score)
  const last = ranked.at(-1)?.rank ?? 0
  return [...ranked, ...others.map((row, index) => ({ ...row, rank: last + index + 1 }))]
}
