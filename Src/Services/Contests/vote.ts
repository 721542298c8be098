import { API_ENDPOINTS, BASE_URL, FetchClient } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { accepted } from '@/Services/reply'
import { bearer } from '@/Services/request'

export interface ContestVote {
  voted?: boolean
  voteCount?: number
}

/** Votes for an entry of a contest, or takes the vote back: every call turns it round. */
export const toggleContestPostVote = async (postId: Id, token?: string | null) =>
  accepted(
    await FetchClient.post<ContestVote>(
      BASE_URL + API_ENDPOINTS.contests.vote(postId),
      {},
      bearer(token),
      { once: true },
    ),
  )
