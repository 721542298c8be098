import { API_ENDPOINTS } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { server } from '@/Services/server'

export interface ContestVote {
  voted?: boolean
  voteCount?: number
}

/** Votes for an entry of a contest, or takes the vote back: every call turns it round. */
export const toggleContestPostVote = async (postId: Id, token?: string | null) =>
  server.post<ContestVote>(API_ENDPOINTS.contests.vote(postId), token)
