import { Records } from '../frame/records'
import { postsOf } from '../posts/posts'
import { peopleOf } from '../world/people'
import { type World, worldPart } from '../world/world'
import { seedAnswers } from './seedAnswers'

/** A person's answer to a blood request, or to an offer of food or other things. */
export type Answer = {
  id: number
  /** `id` of the post that is answered. `donor`: `id` of the person who answers. */
  post: number
  donor: number
  status: 'PENDING' | 'ACCEPTED' | 'REJECTED'
  donorType: 'self' | 'other'
  otherBrief?: string
  createdAt: string
}

export const answersOf = worldPart((world) => {
  const answers = new Records<Answer>('answer')
  for (const sketch of seedAnswers) {
    const post = postsOf(world).find(sketch.to)
    if (!post) continue
    const { to: _to, ago, ...answer } = sketch
    answers.add({ ...answer, id: answers.newId(), post: post.id, createdAt: world.ago(ago) })
  }
  return answers
})

export function showAnswer(world: World, answer: Answer) {
  const { post, donor, ...shown } = answer
  const person = peopleOf(world).get(donor)
  const isAccepted = answer.status === 'ACCEPTED'
  return {
    ...shown,
    postId: postsOf(world).get(post).post_id,
    donorId: person.user_id,
    donor: {
      user_id: person.user_id,
      firstName: person.first_name,
      lastName: person.last_name,
      name: person.name,
      image: person.image,
      blood_group: person.blood_group,
      location: person.location,
      // The phone number is shown only once the answer is accepted.
      ...(isAccepted && { phone_number: person.phone_number }),
    },
  }
}
