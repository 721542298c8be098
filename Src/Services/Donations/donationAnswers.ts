import { notificationKind } from '@/Services/Notifications/notification'
import { onConnected, onEvent } from '@/Services/Realtime/realtime'
import { createSharedCache, useSharedCache } from '@/Services/sharedCache'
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
const ownAnswerStatuses = createSharedCache<Statuses>(
  async () => new Map((await getMyDonationHistory()).map(({ postId, status }) => [postId, status])),
  new Map(),
)
const STATUSES_KEY = 'own'

/** The answers that others gave to the viewer's own posts. Keys: the ids of the posts. */
const donorRequests = createSharedCache(getPostDonors, [])

onEvent('new_notification', (event) => {
  const kind = notificationKind(event)
  if (kind === 'DONATION_REQUEST') donorRequests.invalidate()
  else if (kind.startsWith('DONATION_')) ownAnswerStatuses.invalidate()
})
// Events may have been missed while offline or in the background.
onConnected(() => {
  donorRequests.refresh()
  ownAnswerStatuses.refresh()
})

/** The status of the viewer's answers to requests and offers. Keys: the ids of the posts. */
export const loadDonationStatuses = (anew = false): Promise<Statuses> =>
  ownAnswerStatuses.load(STATUSES_KEY, { anew })

/** The answers to one of the viewer's own posts. `anew`: ignores the cache. */
export const loadOwnerDonorRequests = (postId: string, anew = false): Promise<DonorRequest[]> =>
  donorRequests.load(postId, { anew })

/** The cached answers to one of the viewer's own posts; `undefined`: not loaded yet. */
export const cachedDonorRequests = (postId: string): DonorRequest[] | undefined =>
  donorRequests.isLoaded(postId) ? donorRequests.get(postId) : undefined

/**
 * Answers a request or offer. If the call fails, reloads the statuses (`true`) to see whether the
 * answer has arrived anyway.
 */
export async function respondToRequest(postId: string): Promise<void> {
  try {
    await createDonation(postId)
    ownAnswerStatuses.update(STATUSES_KEY, (statuses) => new Map(statuses).set(postId, 'PENDING'))
  } catch (error) {
    const statuses = await loadDonationStatuses(true).catch(() => undefined)
    const status = statuses?.get(postId)
    if (!status || status === 'REJECTED') throw error
  }
}

/**
 * Accepts or declines a donor's answer to one of the viewer's posts. If the call fails, reloads the
 * answers (`true`) to see whether it has worked anyway.
 */
export async function decideDonationAnswer(
  postId: string,
  answerId: DonorRequest['id'],
  status: Exclude<DonationStatus, 'PENDING'>,
): Promise<void> {
  try {
    const response = await (status === 'ACCEPTED' ? acceptDonation : rejectDonation)(answerId)
    donorRequests.update(postId, (answers) =>
      answers.map((answer) =>
        answer.id === answerId
          ? { ...answer, status, donor: { ...answer.donor, ...response.donor } }
          : answer,
      ),
    )
  } catch (error) {
    const answers = await loadOwnerDonorRequests(postId, true).catch(() => undefined)
    if (answers?.find((answer) => answer.id === answerId)?.status !== status) throw error
  }
}

/** The live status of the viewer's answer to a post. Pass `null` for their own posts. */
export const useDonationStatus = (postId: string | null): DonationStatus | undefined =>
  useSharedCache(ownAnswerStatuses, postId === null ? null : STATUSES_KEY, (statuses) =>
    statuses.get(postId ?? ''),
  )

/** The live list of answers to one of the viewer's own posts. Pass `null` for other posts. */
export const useDonationAnswers = (postId: string | null): DonorRequest[] =>
  useSharedCache(donorRequests, postId, selectAll) ?? NO_ANSWERS

const selectAll = (answers: DonorRequest[]) => answers
const NO_ANSWERS: DonorRequest[] = []
