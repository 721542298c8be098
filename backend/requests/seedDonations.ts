import type { Donation } from './donations'

type SampleDonation = Pick<Donation, 'donor' | 'status' | 'donorType' | 'otherBrief'> & {
  /** `post_id` of the request or offer. */
  to: string
  ago: { hours: number }
}

/** Oldest first: Nabila's own answers, then those to her blood request and to her food offer. */
export const sampleDonations: SampleDonation[] = [
  { to: 'po-blankets-off', donor: 101, status: 'PENDING', donorType: 'self', ago: { hours: 166 } },
  { to: 'po-iftar-over', donor: 101, status: 'REJECTED', donorType: 'self', ago: { hours: 143 } },
  {
    to: 'po-blood-done',
    donor: 101,
    status: 'ACCEPTED',
    donorType: 'other',
    otherBrief: 'My cousin in Cumilla is O- and can come tonight.',
    ago: { hours: 119 },
  },
  {
    to: 'po-blood-nabila',
    donor: 107,
    status: 'REJECTED',
    donorType: 'other',
    otherBrief: 'আমি রিয়াদে, তবে আমার ছোট ভাই শাহবাগে থাকে। ওর রক্ত B+, কিন্তু গত মাসেই দিয়েছে।',
    ago: { hours: 90 },
  },
  { to: 'po-blood-nabila', donor: 109, status: 'ACCEPTED', donorType: 'self', ago: { hours: 71 } },
  { to: 'po-blood-nabila', donor: 210, status: 'PENDING', donorType: 'self', ago: { hours: 5 } },
  { to: 'po-rice', donor: 206, status: 'ACCEPTED', donorType: 'self', ago: { hours: 4 } },
  {
    to: 'po-rice',
    donor: 230,
    status: 'PENDING',
    donorType: 'other',
    otherBrief: 'For the night guards of our lane. There are six of them.',
    ago: { hours: 2 },
  },
]
