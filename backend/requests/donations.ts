import { Records } from '../frame/records'
import { postsOf } from '../posts/posts'
import { peopleOf } from '../state/people'
import { defineData, type ServerState } from '../state/serverState'
import { sampleDonations } from './seedDonations'

/** A person's answer to a blood request, or to an offer of food or other things. */
export type Donation = {
  id: number
  /** `id` of the post that is answered. `donor`: `id` of the person who answers. */
  post: number
  donor: number
  status: 'PENDING' | 'ACCEPTED' | 'REJECTED'
  donorType: 'self' | 'other'
  otherBrief?: string
  createdAt: string
}

export const donationsOf = defineData((state) => {
  const donations = new Records<Donation>('answer')
  for (const sample of sampleDonations) {
    const post = postsOf(state).find(sample.to)
    if (!post) continue
    const { to: _to, ago, ...fields } = sample
    donations.add({ ...fields, id: donations.newId(), post: post.id, createdAt: state.ago(ago) })
  }
  return donations
})

export function serializeDonation(state: ServerState, donation: Donation) {
  const { post, donor, ...rest } = donation
  const person = peopleOf(state).get(donor)
  const isAccepted = donation.status === 'ACCEPTED'
  return {
    ...rest,
    postId: postsOf(state).get(post).post_id,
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
