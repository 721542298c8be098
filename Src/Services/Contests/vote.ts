import { API_ENDPOINTS } from '@/Core/Network'
import { flag, number, recordIn } from '@/Core/readers'
import type { Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'
import { server } from '@/Services/server'
import { turnTo } from '@/Services/turnTo'

interface ContestVote {
  voted?: boolean
  voteCount?: number
}

const voteIn = (raw: unknown): ContestVote => {
  const { voted, voteCount } = recordIn(raw)
  return { voted: flag(voted), voteCount: number(voteCount) }
}

const votes = createListeners()
/** Subscribes to votes given or taken back on this phone. Returns the function to unsubscribe. */
export const onVoteCounted = votes.add

/** Votes for an entry of a contest, or takes the vote back. */
export async function setContestPostVote(postId: Id, wanted: boolean): Promise<ContestVote> {
  const vote = await turnTo(
    wanted,
    async () =>
      voteIn(await server.post(API_ENDPOINTS.contests.vote(postId), {}, { repeatable: true })),
    ({ voted }) => voted,
  )
  votes.notify()
  return vote
}
