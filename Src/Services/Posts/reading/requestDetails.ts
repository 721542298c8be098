import { toDhakaClock } from '@/Core/Network'
import type { Id } from '@/Core/types'
import { addressParts } from '@/Services/Places/places'

export type RequestKind = 'blood' | 'food' | 'essentials'

/** The form values of a blood request or an offer. Counts and prices are texts. */
export interface PostCategoryMetadata {
  location?: string
  /** Only for a place that was picked or prefilled, not for one that was typed. */
  latitude?: number
  longitude?: number
  /** The address as it was picked or prefilled, see `prefillPlace`; `location` may continue it. */
  pickedPlace?: string
  contact?: string
  message?: string

  bloodGroup?: string
  units?: string
  patientName?: string
  hospitalName?: string
  medicalCondition?: string
  /** YYYY-MM-DD, like `availableDate`. */
  neededDate?: string
  urgency?: Urgency

  /** An id from the server's list, or `OTHER_CATEGORY` together with a `customCategory`. */
  categoryId?: Id
  customCategory?: string
  title?: string
  condition?: 'NEW' | 'USED'
  quantity?: string
  /** Free of charge unless `false`. */
  isFree?: boolean
  price?: string
  availableDate?: string
  /** HH:MM */
  availableTime?: string
}

type Place = Pick<PostCategoryMetadata, 'location' | 'latitude' | 'longitude' | 'pickedPlace'>

/**
 * The fields for a known place. The coordinates of a mere town ("Dhaka, Bangladesh") are its centre:
 * without a `pickedPlace`, they are cleared if the person adds a street.
 */
export const prefillPlace = ({ location = '', latitude, longitude }: Place): Place => ({
  location,
  latitude,
  longitude,
  pickedPlace: addressParts(location).length > 2 ? location : undefined,
})

export const BLOOD_GROUPS = ['A+', 'A-', 'B+', 'B-', 'O+', 'O-', 'AB+', 'AB-'] as const
export const URGENCIES = ['Low', 'Medium', 'High', 'Critical'] as const
export type Urgency = (typeof URGENCIES)[number]
export const OTHER_CATEGORY = -1

/** When an offer ends, in Bangladesh time and without a time zone. */
export const formatOfferEnd = ({ availableDate, availableTime = '23:59' }: PostCategoryMetadata) =>
  availableDate && `${availableDate}T${availableTime}:00`

/**
 * Parses the date of a request so that `getHours()` and the like return Bangladesh time on any
 * phone. A text without a time zone is in Bangladesh time already.
 */
export function parseRequestTime(text = ''): Date {
  const time = Date.parse(/^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T00:00:00` : text)
  const hasZone = /T.*(Z|[+-]\d\d:?\d\d)$/.test(text)
  return new Date(hasZone && !Number.isNaN(time) ? toDhakaClock(time) : time)
}
