import type { Call } from '../frame/call'
import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { notify } from '../notifications/notices'
import { isOwn, ownPost, visiblePost } from '../posts/access'
import type { Post } from '../posts/post'
import { postsOf } from '../posts/posts'
import { peopleOf } from '../world/people'
import { relationsOf } from '../world/relations'
import { type Answer, answersOf, showAnswer } from './answers'

/** `until` is local time in Bangladesh, which is always UTC+6. */
const isOver = (until: string | undefined) =>
  until !== undefined && Date.parse(`${until}+06:00`) < Date.now()

const isOpen = ({ blood_request: blood, product_request: offer }: Post) =>
  blood?.status === 'ACTIVE' || (offer?.status === 'ACTIVE' && !isOver(offer.available_until))

function answer(call: Call) {
  const { world, me } = call
  const post = visiblePost(call, call.needed('postId'))
  const donorType = call.choice('donorType', ['self', 'other']) ?? 'self'
  if (!post.blood_request && !post.product_request)
    throw new Refusal(400, 'This post asks for nothing and offers nothing.')
  if (isOwn(world, me, post)) throw new Refusal(403, 'This is your own request.')
  const answers = answersOf(world)
  if (answers.first((given) => given.post === post.id && given.donor === me.id))
    throw new Refusal(409, 'You have answered this request already.')
  if (!isOpen(post)) throw new Refusal(400, 'This request is closed.')

  const given = answers.add({
    id: answers.newId(),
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
  return showAnswer(world, given)
}

const decide = (status: Answer['status']) => (call: Call) => {
  const { world, me } = call
  const given = answersOf(world).get(call.param('id'))
  const post = postsOf(world).get(given.post)
  if (!isOwn(world, me, post))
    throw new Refusal(403, 'Only who made the request can accept or decline answers.')
  if (relationsOf(world).areBlocked(me.id, given.donor))
    throw new Refusal(404, 'This person is not available.')
  if (given.status !== 'PENDING') throw new Refusal(409, 'This answer was decided on already.')
  given.status = status
  notify(world, peopleOf(world).get(given.donor), {
    type: `DONATION_${status}`,
    actor: me.id,
    actingPage: post.page,
    post_id: post.post_id,
  })
  return showAnswer(world, given)
}

export function register(server: Frame) {
  const show = (call: Call, answers: Answer[]) =>
    answers.reverse().map((given) => showAnswer(call.world, given))

  server.post('/donations', answer)
  server.patch('/donations/:id/accept', decide('ACCEPTED'))
  server.patch('/donations/:id/reject', decide('REJECTED'))

  server.get('/donations/my-history', (call) =>
    show(
      call,
      answersOf(call.world).where(({ donor }) => donor === call.me.id),
    ),
  )
  server.get('/donations/post/:id', (call) => {
    const post = ownPost(call, 'see the answers to')
    const relations = relationsOf(call.world)
    return show(
      call,
      answersOf(call.world).where(
        (given) => given.post === post.id && !relations.areBlocked(call.me.id, given.donor),
      ),
    )
  })
}
