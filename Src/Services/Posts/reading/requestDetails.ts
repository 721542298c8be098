import { dhakaClock } from '@/Core/Network'
import type { Id } from '@/Core/types'

export type RequestKind = 'blood' | 'food' | 'essentials'

/** What a request for blood or an offer says, as its form holds it: counts and prices are texts. */
export interface PostCategoryMetadata {
  location?: string
  /** Of a place that was picked, never of one that was typed. */
  latitude?: number
  longitude?: number
  /** How the picked place was called. */
  pickedPlace?: string
  contact?: string
  message?: string

  bloodGroup?: string
  units?: string
  patientName?: string
  hospitalName?: string
  medicalCondition?: string
  /** YYYY-MM-DD, like every day here. */
  neededDate?: string
  urgency?: Urgency

  /** Of the server's list; `OTHERS` goes with a `customCategory`. */
  categoryId?: Id
  customCategory?: string
  title?: string
  condition?: 'NEW' | 'USED'
  quantity?: string
  /** Free unless `false`. */
  isFree?: boolean
  price?: string
  availableDate?: string
  /** HH:MM */
  availableTime?: string
}

export const BLOOD_GROUPS = ['A+', 'A-', 'B+', 'B-', 'O+', 'O-', 'AB+', 'AB-'] as const
export const URGENCIES = ['Low', 'Medium', 'High', 'Critical'] as const
export type Urgency = (typeof URGENCIES)[number]
export const OTHERS = -1

/** When an offer ends, as a clock in Bangladesh shows it. */
export const endOfOffer = ({ availableDate, availableTime = '23:59' }: PostCategoryMetadata) =>
  availableDate && `${availableDate}T${availableTime}:00`

/** A day or an end as a clock in Bangladesh shows it, which is what a text without a zone tells. */
export function timeOfRequest(text = ''): Date {
  const time = Date.parse(/^\d{4}-\d\d-\d\d$/.test(text) ? `${text}T00:00:00` : text)
  const hasZone = /T.*(Z|[+-]\d\d:?\d\d)$/.test(text)
  return new Date(hasZone && !Number.isNaN(time) ? dhakaClock(time) : time)
}
