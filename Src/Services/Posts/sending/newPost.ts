import { parseAmount, toLatinDigits } from '@/Core/digits'
import { nonEmptyText } from '@/Core/parsers'
import type { Id } from '@/Core/types'
import type { BackgroundPostData } from '@/Services/Posts/reading/records'
import { addDefaultEnd } from '@/Services/Posts/reading/requestDates'
import {
  formatOfferEnd,
  OTHER_CATEGORY,
  type PostCategoryMetadata,
  type RequestKind,
} from '@/Services/Posts/reading/requestDetails'

export type Visibility = 'PUBLIC' | 'FRIENDS' | 'PRIVATE'

/** From the largest audience to the smallest. */
export const AUDIENCES: readonly Visibility[] = ['PUBLIC', 'FRIENDS', 'PRIVATE']

/** The audiences to choose from. A contest entry cannot be private: nobody could vote for it. */
export const visibilityChoices = (isContestEntry: boolean): readonly Visibility[] =>
  isContestEntry ? AUDIENCES.slice(0, 2) : AUDIENCES

/** The audience of a post. For a contest entry, "private" is widened to "friends". */
export const allowedVisibility = (visibility: Visibility, isContestEntry: boolean): Visibility =>
  isContestEntry && visibility === 'PRIVATE' ? 'FRIENDS' : visibility

export interface CreatePostPayload {
  text: string
  visibility: Visibility
  /** How the photos are arranged; absent for the default. */
  layout?: 'classic' | 'modern'
  /** The background and text colour of a post without photos. */
  colours?: BackgroundPostData
  request?: { kind: RequestKind; details: PostCategoryMetadata }
  contestId?: Id
  /** The page that the person acts as. */
  pageId?: Id
}

export type FormFields = Record<string, string | undefined>

const positiveInteger = (text?: string) => String(Math.max(1, Math.floor(Number(text)) || 1))

/** The contact in Latin digits: phones may not dial Bengali ones. */
const contactOf = ({ contact = '' }: PostCategoryMetadata) => nonEmptyText(toLatinDigits(contact))

const contactNumbers = (details: PostCategoryMetadata) => {
  const contact = contactOf(details)
  const numbers = contact?.split(/[,\n]/).flatMap((number) => nonEmptyText(number) ?? [])
  return contact && JSON.stringify(numbers?.length ? numbers : [contact])
}

const placeFields = ({ location, latitude, longitude }: PostCategoryMetadata): FormFields => ({
  location: nonEmptyText(location),
  latitude: latitude?.toString(),
  longitude: longitude?.toString(),
})

const bloodFields = (details: PostCategoryMetadata): FormFields => ({
  type: 'BLOOD_REQUEST',
  blood_group: details.bloodGroup,
  bag_count: positiveInteger(details.units),
  // Noon, so that the date is the same in all nearby time zones.
  needed_date: details.neededDate && `${details.neededDate}T12:00:00`,
  ...placeFields(details),
  patient_name: nonEmptyText(details.patientName),
  hospital_name: nonEmptyText(details.hospitalName),
  medical_condition: nonEmptyText(details.medicalCondition),
  contact_numbers: contactNumbers(details),
  urgency_level: details.urgency?.toUpperCase(),
})

export const parsePrice = ({ isFree, price }: PostCategoryMetadata): string | undefined =>
  isFree === false ? parseAmount(price)?.toString() : undefined

const titleOf = (text: string, { title }: PostCategoryMetadata) =>
  nonEmptyText(title) ?? nonEmptyText(text.split('\n')[0]) ?? 'Share'

const offerFields = (
  text: string,
  kind: RequestKind,
  details: PostCategoryMetadata,
): FormFields => {
  const { categoryId } = details
  const isListed = categoryId !== undefined && Number(categoryId) !== OTHER_CATEGORY
  return {
    type: 'DONATION_REQUEST',
    title: titleOf(text, details),
    categoryId: isListed ? String(categoryId) : undefined,
    customCategory: isListed ? undefined : nonEmptyText(details.customCategory),
    quantity: positiveInteger(details.quantity),
    is_free: String(details.isFree !== false),
    price: parsePrice(details),
    available_until: formatOfferEnd(addDefaultEnd(details)),
    condition: kind === 'essentials' ? (details.condition ?? 'USED') : undefined,
    contact: contactOf(details),
    ...placeFields(details),
  }
}

/** The text as the server stores it: as JSON if it has colours; for an offer, below its title. */
export function buildContent({ text, colours, request }: CreatePostPayload): string {
  if (colours) return JSON.stringify({ text, ...colours })
  if (!request || request.kind === 'blood') return text
  const title = titleOf(text, request.details)
  return nonEmptyText(text) ? `${title}\n\n${text.trim()}` : title
}

/** The form fields that create a post, without its photos and videos. */
export function newPostFields(post: CreatePostPayload): FormFields {
  const { text, request, contestId, pageId } = post
  const layout = post.colours ? 'background' : post.layout
  const fields = !request
    ? { type: 'NORMAL' }
    : request.kind === 'blood'
      ? bloodFields(request.details)
      : offerFields(text, request.kind, request.details)
  return {
    ...fields,
    content: buildContent(post),
    visibility: pageId === undefined ? post.visibility : 'PUBLIC',
    layout,
    option: layout,
    category: request?.kind,
    pageId: pageId?.toString(),
    contestId: contestId?.toString(),
  }
}
