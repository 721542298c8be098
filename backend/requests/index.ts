import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import { Refusal } from '../frame/refusal'
import { notify } from '../notifications/notices'
import { isOwnPost, ownPost, visiblePost } from '../posts/access'
import type { Post } from '../posts/post'
import { postsOf } from '../posts/posts'
import { peopleOf } from '../world/people'
import { relationsOf } from '../world/relations'
import { type Donation, donationsOf, serializeDonation } from './donations'

/** `until` is local time in Bangladesh, which is always UTC+6. */
const isOver = (until: string | undefined) =>
  until !== undefined && Date.parse(`${until}+06:00`) < Date.now()

const isOpen = ({ blood_request: blood, product_request: offer }: Post) =>
  blood?.status === 'ACTIVE' || (offer?.status === 'ACTIVE' && !isOver(offer.available_until))

function createDonation(call: Call) {
  const { world, me } = call
  const post = visiblePost(call, call.required('postId'))
  const donorType = call.choice('donorType', ['self', 'other']) ?? 'self'
  if (!post.blood_request && !post.product_request)
    throw new Refusal(400, 'This post asks for nothing and offers nothing.')
  if (isOwnPost(world, me, post)) throw new Refusal(403, 'This is your own request.')
  const donations = donationsOf(world)
  if (donations.findFirst((existing) => existing.post === post.id && existing.donor === me.id))
    throw new Refusal(409, 'You have answered this request already.')
  if (!isOpen(post)) throw new Refusal(400, 'This request is closed.')

  const donation = donations.add({
    id: donations.newId(),
    post: post.id,
    donor: me.id,
    status: 'PENDING',
    donorType,
    otherBrief: call.text('otherBrief')?.trim() || undefined,
    createdAt: new Date().toISOString(),
  })
  notify(world, peopleOf(world).get(post.author), {
    type: 'DONATION_REQUEST',
    actor: me.id,
    post_id: post.post_id,
    ...(post.page && { recipient_page_id: post.page }),
  })
  return serializeDonation(world, donation)
}

const setStatus = (status: Donation['status']) => (call: Call) => {
  const { world, me } = call
  const donation = donationsOf(world).get(call.param('id'))
  const post = postsOf(world).get(donation.post)
  if (!isOwnPost(world, me, post))
    throw new Refusal(403, 'Only who made the request can accept or decline answers.')
  if (relationsOf(world).areBlocked(me.id, donation.donor))
    throw new Refusal(404, 'This person is not available.')
  if (donation.status !== 'PENDING') throw new Refusal(409, 'This answer was decided on already.')
  donation.status = status
  notify(world, peopleOf(world).get(donation.donor), {
    type: `DONATION_${status}`,
    actor: me.id,
    actingPage: post.page,
    post_id: post.post_id,
  })
  return serializeDonation(world, donation)
}

export function register(server: ApiServer) {
  const serialize = (call: Call, donations: Donation[]) =>
    donations.reverse().map((donation) => serializeDonation(call.world, donation))

  server.post('/donations', createDonation)
  server.patch('/donations/:id/accept', setStatus('ACCEPTED'))
  server.patch('/donations/:id/reject', setStatus('REJECTED'))

  server.get('/donations/my-history', (call) =>
    serialize(
      call,
      donationsOf(call.world).where(({ donor }) => donor === call.me.id),
    ),
  )
  server.get('/donations/post/:id', (call) => {
    const post = ownPost(call, 'see the answers to')
    const relations = relationsOf(call.world)
    return serialize(
      call,
      donationsOf(call.world).where(
        (donation) =>
          donation.post === post.id && !relations.areBlocked(call.me.id, donation.donor),
      ),
    )
  })
}
