import { parseImageUrl } from '@/Core/Network/baseUrls'
import {
  enumParser,
  listParser,
  nonEmptyText,
  type Parser,
  parseId,
  parseName,
  parseText,
  recordParser,
  withDefaults,
} from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import { parseTime } from '@/Services/timestamps'

export type DonationStatus = 'PENDING' | 'ACCEPTED' | 'REJECTED'

/**
 * Somebody who answered: a blood donor, or a person who wants what is offered. The phone number is
 * missing until their answer is accepted.
 */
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

const upperCaseText = (value: unknown) => parseText(value)?.trim().toUpperCase()

const parseDonorFields = recordParser<Donor>({
  user_id: nonEmptyText,
  name: parseName,
  image: parseImageUrl,
  blood_group: nonEmptyText,
  location: nonEmptyText,
  phone_number: nonEmptyText,
})

const parseDonor: Parser<Donor> = (value) => {
  if (!isRecord(value)) return undefined
  const names = [value.firstName, value.lastName].map(nonEmptyText).filter(Boolean).join(' ')
  const image = parseImageUrl(value.image) ?? value.profilePicture
  return parseDonorFields({ ...value, name: names || value.name, image })
}

const parseRecord = withDefaults(
  recordParser<DonorRequest>(
    {
      id: parseId,
      postId: nonEmptyText,
      status: (value) => enumParser('PENDING', 'ACCEPTED', 'REJECTED')(upperCaseText(value)),
      donorType: enumParser('self', 'other'),
      otherBrief: nonEmptyText,
      createdAt: parseTime,
      donor: parseDonor,
    },
    ['id'],
  ),
  { postId: '', status: 'PENDING', donorType: 'self', donor: {} },
)

/** Parses the server's record; `undefined` without an id, which accepting or declining needs. */
export const parseDonorRequest: Parser<DonorRequest> = (value) => {
  const request = parseRecord(value)
  if (!request || !isRecord(value)) return undefined
  const { donor } = request
  const user_id = donor.user_id ?? nonEmptyText(value.donorId)
  return user_id ? { ...request, donor: { ...donor, user_id } } : request
}

export const parseDonorRequests = listParser(parseDonorRequest)
