import { API_ENDPOINTS } from '@/Core/Network'
import { parseBoolean, parseNumber, recordOrEmpty } from '@/Core/parsers'
import type { Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'
import { server } from '@/Services/server'
import { toggleTo } from '@/Services/toggleTo'

interface ContestVote {
  voted?: boolean
  voteCount?: number
}

const parseVote = (raw: unknown): ContestVote => {
  const { voted, voteCount } = recordOrEmpty(raw)
  return { voted: parseBoolean(voted), voteCount: parseNumber(voteCount) }
}

const voteListeners = createListeners()
/** Subscribes to votes given or taken back on this phone. Returns the function to unsubscribe. */
export const onVoteChange = voteListeners.add

/** Votes for an entry of a contest, or takes the vote back. */
export async function setContestPostVote(postId: Id, isVoted: boolean): Promise<ContestVote> {
  const vote = await toggleTo(
    isVoted,
    async () =>
      parseVote(await server.post(API_ENDPOINTS.contests.vote(postId), {}, { repeatable: true })),
    ({ voted }) => voted,
  )
  voteListeners.notify()
  return vote
}
