import { kindOf } from '@/Services/Notifications/notification'
import { onConnected, onEvent } from '@/Services/Realtime/realtime'
import { sharedReads, useSharedRead } from '@/Services/sharedReads'
import {
  acceptDonation,
  createDonation,
  getMyDonationHistory,
  getPostDonors,
  rejectDonation,
} from './donations'
import type { DonationStatus, DonorRequest } from './donorRequest'

type Statuses = ReadonlyMap<string, DonationStatus>

/** The status of the viewer's answers to requests and offers. Keys: the ids of the posts. */
const own = sharedReads<Statuses>(
  async () => new Map((await getMyDonationHistory()).map(({ postId, status }) => [postId, status])),
  new Map(),
)
const OWN = 'own'

/** The answers that others gave to the viewer's own posts. Keys: the ids of the posts. */
const owners = sharedReads(getPostDonors, [])

onEvent('new_notification', (event) => {
  const kind = kindOf(event)
  if (kind === 'DONATION_REQUEST') owners.invalidate()
  else if (kind.startsWith('DONATION_')) own.invalidate()
})
// Events may have been missed while offline or in the background.
onConnected(() => {
  owners.refresh()
  own.refresh()
})

/** The status of the viewer's answers to requests and offers. Keys: the ids of the posts. */
export const loadDonationStatuses = (anew = false): Promise<Statuses> => own.load(OWN, { anew })

/** The answers to one of the viewer's own posts. `anew`: ignores the cache. */
export const loadOwnerDonorRequests = (postId: string, anew = false): Promise<DonorRequest[]> =>
  owners.load(postId, { anew })

/** The cached answers to one of the viewer's own posts; `undefined`: not loaded yet. */
export const knownDonorRequests = (postId: string): DonorRequest[] | undefined =>
  owners.wasRead(postId) ? owners.now(postId) : undefined

/** Answers a request or offer. If the call fails, checks whether the answer has arrived anyway. */
export async function answerRequest(postId: string): Promise<void> {
  try {
    await createDonation(postId)
    own.change(OWN, (statuses) => new Map(statuses).set(postId, 'PENDING'))
  } catch (error) {
    const statuses = await loadDonationStatuses(true).catch(() => undefined)
    const status = statuses?.get(postId)
    if (!status || status === 'REJECTED') throw error
  }
}

/** Accepts or declines an answer. If the call fails, checks whether it has worked anyway. */
export async function decideOnDonor(
  postId: string,
  id: DonorRequest['id'],
  status: Exclude<DonationStatus, 'PENDING'>,
): Promise<void> {
  try {
    const decided = await (status === 'ACCEPTED' ? acceptDonation : rejectDonation)(id)
    owners.change(postId, (requests) =>
      requests.map((request) =>
        request.id === id
          ? { ...request, status, donor: { ...request.donor, ...decided.donor } }
          : request,
      ),
    )
  } catch (error) {
    const requests = await loadOwnerDonorRequests(postId, true).catch(() => undefined)
    if (requests?.find((request) => request.id === id)?.status !== status) throw error
  }
}

/** The live status of the viewer's answer to a post. Pass `null` for their own posts. */
export const useDonationStatus = (postId: string | null): DonationStatus | undefined =>
  useSharedRead(own, postId === null ? null : OWN, (statuses) => statuses.get(postId ?? ''))

/** The live list of answers to one of the viewer's own posts. Pass `null` for other posts. */
export const useDonorRequests = (postId: string | null): DonorRequest[] =>
  useSharedRead(owners, postId, asTheyAre) ?? NONE

const asTheyAre = (requests: DonorRequest[]) => requests
const NONE: DonorRequest[] = []
