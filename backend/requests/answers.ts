import { Records } from '../frame/records'
import { postsOf } from '../posts/posts'
import { peopleOf } from '../world/people'
import { type World, worldPart } from '../world/world'
import { seedAnswers } from './seedAnswers'

/** What somebody says to a request for blood, or to an offer of food or things. */
export type Answer = {
  id: number
  /** The request, and who answers it, by number. */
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
      // Nobody gives their number to whom they may never meet.
      ...(isAccepted && { phone_number: person.phone_number }),
    },
  }
}
