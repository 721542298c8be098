import { API_ENDPOINTS } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { server } from '@/Services/server'
import { turnTo } from '@/Services/turnTo'

export interface ContestVote {
  voted?: boolean
  voteCount?: number
}

/** Votes for an entry of a contest, or takes the vote back. */
export const setContestPostVote = (postId: Id, wanted: boolean, token?: string | null) =>
  turnTo(
    wanted,
    () =>
      server.post<ContestVote>(
        API_ENDPOINTS.contests.vote(postId),
        token,
        {},
        { repeatable: true },
      ),
    (reply) => reply.responseObject?.voted,
  )
