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

/** How each request that the viewer has answered took it, by the id of the post. */
const own = sharedReads<Statuses>(
  async () => new Map((await getMyDonationHistory()).map(({ postId, status }) => [postId, status])),
  new Map(),
)
const OWN = 'own'

/** The answers to each post of the viewer's own. */
const owners = sharedReads(getPostDonors, [])

onEvent('new_notification', (event) => {
  const kind = kindOf(event)
  if (kind === 'DONATION_REQUEST') owners.invalidate()
  else if (kind.startsWith('DONATION_')) own.invalidate()
})
// What happened meanwhile may have been missed.
onConnected(() => {
  owners.refresh()
  own.refresh()
})

/** The ids of the posts that the viewer has answered, each with what became of it. */
export const loadDonationStatuses = (anew = false): Promise<Statuses> => own.load(OWN, { anew })

/** The answers to a post of the viewer's own; `anew`: what is kept of them does not do. */
export const loadOwnerDonorRequests = (postId: string, anew = false): Promise<DonorRequest[]> =>
  owners.load(postId, { anew })

/** What is kept of them. */
export const knownDonorRequests = (postId: string): DonorRequest[] | undefined =>
  owners.wasRead(postId) ? owners.now(postId) : undefined

/** Answers a request, once: an answer that has arrived counts, whatever became of the reply. */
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

/** Accepts or declines an answer. What the server has taken in counts, also when its reply got lost. */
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

/** What has become of the viewer's own answer, as it changes; null: the post is none to be answered. */
export const useDonationStatus = (postId: string | null): DonationStatus | undefined =>
  useSharedRead(own, postId === null ? null : OWN, (statuses) => statuses.get(postId ?? ''))

/** The answers to a post of the viewer's own, as they change. */
export const useDonorRequests = (postId: string | null): DonorRequest[] =>
  useSharedRead(owners, postId, asTheyAre) ?? NONE

const asTheyAre = (requests: DonorRequest[]) => requests
const NONE: DonorRequest[] = []
