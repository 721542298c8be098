import { pictureIn } from '@/Core/Network/addresses'
import {
  filled,
  id,
  listOf,
  oneOf,
  type Reader,
  recordOf,
  shortName,
  text,
  withDefaults,
} from '@/Core/readers'
import { isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { isoTime } from '@/Services/timestamps'

export type DonationStatus = 'PENDING' | 'ACCEPTED' | 'REJECTED'

/** The person who answered. The phone number is missing until their answer is accepted. */
interface Donor {
  user_id?: string
  name?: string
  image?: string
  blood_group?: string
  location?: string
  phone_number?: string
}

/** One answer to a request for blood, or to an offer of food or things. */
export interface DonorRequest {
  id: Id
  /** The id of the request or offer. */
  postId: string
  status: DonationStatus
  /** "other": the person answers on behalf of somebody else. */
  donorType: 'self' | 'other'
  otherBrief?: string
  createdAt?: string
  donor: Donor
}

const upper = (value: unknown) => text(value)?.trim().toUpperCase()

const donorFields = recordOf<Donor>({
  user_id: filled,
  name: shortName,
  image: pictureIn,
  blood_group: filled,
  location: filled,
  phone_number: filled,
})

const readDonor: Reader<Donor> = (value) => {
  if (!isRecord(value)) return undefined
  const names = [value.firstName, value.lastName].map(filled).filter(Boolean).join(' ')
  const image = pictureIn(value.image) ?? value.profilePicture
  return donorFields({ ...value, name: names || value.name, image })
}

const readRecord = withDefaults(
  recordOf<DonorRequest>(
    {
      id,
      postId: filled,
      status: (value) => oneOf('PENDING', 'ACCEPTED', 'REJECTED')(upper(value)),
      donorType: oneOf('self', 'other'),
      otherBrief: filled,
      createdAt: isoTime,
      donor: readDonor,
    },
    ['id'],
  ),
  { postId: '', status: 'PENDING', donorType: 'self', donor: {} },
)

/** Parses the server's record; `undefined` without an id, which accepting or declining needs. */
export const readDonorRequest: Reader<DonorRequest> = (value) => {
  const found = readRecord(value)
  if (!found || !isRecord(value)) return undefined
  const { donor } = found
  const user_id = donor.user_id ?? filled(value.donorId)
  return user_id ? { ...found, donor: { ...donor, user_id } } : found
}

export const readDonorRequests = listOf(readDonorRequest)
