import type { Id } from '@/Core/types'

/**
 * What the post card asks of features that are still to come. The feature that brings one of these
 * takes it out of here, and the card imports that feature's own.
 */
/** One answer to a request for blood, or to an offer. */
export interface DonorRequest {
  status?: string
  donorId?: Id
  donor?: { user_id?: Id; firstName?: string; lastName?: string; name?: string; image?: string }
}

/** The viewer's own answers: the key of each post with "PENDING", "ACCEPTED" or "REJECTED". */
export const loadDonationStatuses = async (): Promise<Map<string, string>> => new Map()

/** The answers to a post of the viewer's own. */
export const loadOwnerDonorRequests = async (_postId: string): Promise<DonorRequest[]> => []
