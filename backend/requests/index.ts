import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { HttpError } from '../frame/httpError'
import { notify } from '../notifications/notices'
import { findOwnPost, findVisiblePost, isOwnPost } from '../posts/access'
import type { Post } from '../posts/post'
import { postsOf } from '../posts/posts'
import { peopleOf } from '../state/people'
import { relationsOf } from '../state/relations'
import { type Donation, donationsOf, serializeDonation } from './donations'

/** `until` is local time in Bangladesh, which is always UTC+6. */
const isOver = (until: string | undefined) =>
  until !== undefined && Date.parse(`${until}+06:00`) < Date.now()

const isRequestOpen = ({ blood_request: blood, product_request: offer }: Post) =>
  blood?.status === 'ACTIVE' || (offer?.status === 'ACTIVE' && !isOver(offer.available_until))

function createDonation(call: Call) {
  const { state, me } = call
  const post = findVisiblePost(call, call.required('postId'))
  const donorType = call.choice('donorType', ['self', 'other']) ?? 'self'
  if (!post.blood_request && !post.product_request)
    throw new HttpError(400, 'This post asks for nothing and offers nothing.')
  if (isOwnPost(state, me, post)) throw new HttpError(403, 'This is your own request.')
  const donations = donationsOf(state)
  if (donations.findFirst((existing) => existing.post === post.id && existing.donor === me.id))
    throw new HttpError(409, 'You have answered this request already.')
  if (!isRequestOpen(post)) throw new HttpError(400, 'This request is closed.')

  const donation = donations.add({
    id: donations.newId(),
    post: post.id,
    donor: me.id,
    status: 'PENDING',
    donorType,
    otherBrief: call.text('otherBrief')?.trim() || undefined,
    createdAt: new Date().toISOString(),
  })
  notify(state, peopleOf(state).get(post.author), {
    type: 'DONATION_REQUEST',
    actor: me.id,
    post_id: post.post_id,
    ...(post.page && { recipient_page_id: post.page }),
  })
  return serializeDonation(state, donation)
}

const createDecisionHandler = (status: Donation['status']) => (call: Call) => {
  const { state, me } = call
  const donation = donationsOf(state).get(call.param('id'))
  const post = postsOf(state).get(donation.post)
  if (!isOwnPost(state, me, post))
    throw new HttpError(403, 'Only who made the request can accept or decline answers.')
  if (relationsOf(state).areBlocked(me.id, donation.donor))
    throw new HttpError(404, 'This person is not available.')
  if (donation.status !== 'PENDING') throw new HttpError(409, 'This answer was decided on already.')
  donation.status = status
  notify(state, peopleOf(state).get(donation.donor), {
    type: `DONATION_${status}`,
    actor: me.id,
    actingPage: post.page,
    post_id: post.post_id,
  })
  return serializeDonation(state, donation)
}

export function register(server: ApiServer) {
  const serializeNewestFirst = (call: Call, donations: Donation[]) =>
    donations.reverse().map((donation) => serializeDonation(call.state, donation))

  server.post('/donations', createDonation)
  server.patch('/donations/:id/accept', createDecisionHandler('ACCEPTED'))
  server.patch('/donations/:id/reject', createDecisionHandler('REJECTED'))

  server.get('/donations/my-history', (call) =>
    serializeNewestFirst(
      call,
      donationsOf(call.state).where(({ donor }) => donor === call.me.id),
    ),
  )
  server.get('/donations/post/:id', (call) => {
    const post = findOwnPost(call, 'see the answers to')
    const relations = relationsOf(call.state)
    return serializeNewestFirst(
      call,
      donationsOf(call.state).where(
        (donation) =>
          donation.post === post.id && !relations.areBlocked(call.me.id, donation.donor),
      ),
    )
  })
}
