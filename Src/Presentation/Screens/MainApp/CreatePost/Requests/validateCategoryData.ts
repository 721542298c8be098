import { parseAmount } from '@/Core/digits'
import { toDhakaClock } from '@/Core/Network'
import type { TextKey } from '@/Presentation/Translations/keys'
import {
  addDefaultEnd,
  combineLocalDateAndTime,
  formatDay,
} from '@/Services/Posts/reading/requestDates'
import {
  OTHER_CATEGORY,
  type PostCategoryMetadata,
  type RequestKind,
} from '@/Services/Posts/reading/requestDetails'

type Message = Extract<TextKey<'homeScreen'>, `createPost.validation.${string}`>
export type RequestField = keyof PostCategoryMetadata
type Rule = [field: RequestField, isBroken: boolean, Message]

export const MIN_AHEAD_MS = 10 * 60_000

const isBlank = (text?: string) => !text?.trim()
const isBelowOne = (text = '1') => !(Number(text) >= 1)
const hasNoPrice = ({ isFree, price }: PostCategoryMetadata) =>
  isFree === false && !parseAmount(price)

const hasNoCategory = ({ categoryId, customCategory }: PostCategoryMetadata) =>
  (categoryId === undefined || Number(categoryId) === OTHER_CATEGORY) && isBlank(customCategory)

const hasNoEnd = ({ availableDate, availableTime }: PostCategoryMetadata) =>
  !availableDate || !availableTime

function endsTooSoon({ availableDate, availableTime }: PostCategoryMetadata, now: number): boolean {
  const end = combineLocalDateAndTime(availableDate, availableTime)
  return !!end && end.getTime() < now + MIN_AHEAD_MS
}

const bloodRules = (request: PostCategoryMetadata, now: number): Rule[] => [
  ['bloodGroup', isBlank(request.bloodGroup), 'createPost.validation.selectBloodGroup'],
  ['units', isBelowOne(request.units), 'createPost.validation.enterUnits'],
  ['neededDate', !request.neededDate, 'createPost.validation.chooseNeededDate'],
  [
    'neededDate',
    (request.neededDate ?? '') < formatDay(new Date(now)),
    'createPost.validation.futureNeededDate',
  ],
  ['hospitalName', isBlank(request.hospitalName), 'createPost.validation.enterHospitalName'],
  ['location', isBlank(request.location), 'createPost.validation.enterLocation'],
  ['contact', isBlank(request.contact), 'createPost.validation.enterContact'],
  ['patientName', isBlank(request.patientName), 'createPost.validation.enterPatientName'],
]

const offerRules =
  (
    messages: Record<
      'category' | 'what' | 'quantity' | 'price' | 'end' | 'soon' | 'place',
      Message
    >,
  ) =>
  (offer: PostCategoryMetadata, now: number): Rule[] => [
    ['categoryId', hasNoCategory(offer), messages.category],
    ['title', isBlank(offer.title), messages.what],
    ['quantity', isBelowOne(offer.quantity), messages.quantity],
    ['price', hasNoPrice(offer), messages.price],
    ['availableDate', hasNoEnd(addDefaultEnd(offer, now)), messages.end],
    ['availableDate', endsTooSoon(addDefaultEnd(offer, now), now), messages.soon],
    ['location', isBlank(offer.location), messages.place],
    ['contact', isBlank(offer.contact), 'createPost.validation.enterContact'],
  ]

const rules = {
  blood: bloodRules,
  food: offerRules({
    category: 'createPost.validation.selectFoodCategory',
    what: 'createPost.validation.enterFoodType',
    quantity: 'createPost.validation.enterFoodQuantity',
    price: 'createPost.validation.enterFoodPrice',
    end: 'createPost.validation.selectFoodAvailability',
    soon: 'createPost.validation.futureFoodAvailability',
    place: 'createPost.validation.enterFoodLocation',
  }),
  essentials: offerRules({
    category: 'createPost.validation.selectCategory',
    what: 'createPost.validation.enterItemTitle',
    quantity: 'createPost.validation.enterItemQuantity',
    price: 'createPost.validation.enterItemPrice',
    end: 'createPost.validation.selectItemAvailability',
    soon: 'createPost.validation.futureItemAvailability',
    place: 'createPost.validation.enterItemLocation',
  }),
}

/** The missing or invalid fields of a request with their messages, in the order of the form. */
export function findFieldErrors(
  kind: RequestKind,
  request: PostCategoryMetadata,
  now = toDhakaClock(),
) {
  const fieldErrors: Partial<Record<RequestField, Message>> = {}
  for (const [field, isBroken, messageKey] of rules[kind](request, now)) {
    if (isBroken) fieldErrors[field] ??= messageKey
  }
  return fieldErrors
}

/** The message for the first missing or invalid field; `undefined` if the request is complete. */
export const validateCategoryData = (
  kind: RequestKind,
  request: PostCategoryMetadata,
  now = toDhakaClock(),
): Message | undefined => Object.values(findFieldErrors(kind, request, now))[0]
