import { useEffect } from 'react'
import { useHasSession } from '@/Core/Session/token'
import { useRowState } from '@/Platform/lists/rowState'
import { type DonorRequest, loadDonationStatuses, loadOwnerDonorRequests } from '../Card/upcoming'

interface RequestResponses {
  /** How the author has answered the viewer: "PENDING", "ACCEPTED" or "REJECTED". */
  localDonationStatus?: string
  /** Whose responses the viewer, as the author, has accepted. */
  acceptedDonors: DonorRequest[]
}

const NONE: RequestResponses = { acceptedDonors: [] }

/** What has become of a request, as far as it is the viewer's to know. */
export function useRequestResponses(postId: string, isOwn: boolean): RequestResponses {
  const hasSession = useHasSession()
  const [responses, setResponses] = useRowState(NONE)
  useEffect(() => {
    if (!hasSession || !postId) return
    let isCurrent = true
    const load = async (): Promise<RequestResponses> => {
      if (!isOwn)
        return { ...NONE, localDonationStatus: (await loadDonationStatuses()).get(postId) }
      const ownerDonorRequests = await loadOwnerDonorRequests(postId)
      return {
        acceptedDonors: ownerDonorRequests.filter(
          ({ status }) => status?.toUpperCase() === 'ACCEPTED',
        ),
      }
    }
    load().then(
      (loaded) => isCurrent && setResponses(loaded),
      (error) => console.warn('Could not load the responses to a request:', error),
    )
    return () => {
      isCurrent = false
    }
  }, [hasSession, postId, isOwn, setResponses])
  return responses
}
