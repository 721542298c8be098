import type { TextKey } from '@/Presentation/Translations/keys'
import {
  OTHERS,
  type PostCategoryMetadata,
  type RequestKind,
} from '@/Services/Posts/requestDetails'
import { combineLocalDateAndTime, dayOf } from './requestDates'

type Missing = Extract<TextKey<'homeScreen'>, `createPost.validation.${string}`>
type Rule = [isBroken: boolean, Missing]

export const SOONEST_MS = 10 * 60_000

const isBlank = (text?: string) => !text?.trim()
const isBelowOne = (text = '1') => !(Number(text) >= 1)
const isNoPrice = ({ isFree, price }: PostCategoryMetadata) =>
  isFree === false && !(Number(price) > 0)

const hasNoCategory = ({ categoryId, customCategory }: PostCategoryMetadata) =>
  (categoryId === undefined || Number(categoryId) === OTHERS) && isBlank(customCategory)

function endsTooSoon({ availableDate, availableTime }: PostCategoryMetadata, now: number): boolean {
  const end = combineLocalDateAndTime(availableDate, availableTime)
  return !!end && end.getTime() < now + SOONEST_MS
}

const bloodRules = (request: PostCategoryMetadata, now: number): Rule[] => [
  [isBlank(request.bloodGroup), 'createPost.validation.selectBloodGroup'],
  [isBlank(request.patientName), 'createPost.validation.enterPatientName'],
  [isBlank(request.hospitalName), 'createPost.validation.enterHospitalName'],
  [isBlank(request.location), 'createPost.validation.enterLocation'],
  [isBlank(request.contact), 'createPost.validation.enterContact'],
  [isBelowOne(request.units), 'createPost.validation.enterUnits'],
  [!request.neededDate, 'createPost.validation.chooseNeededDate'],
  [(request.neededDate ?? '') < dayOf(new Date(now)), 'createPost.validation.futureNeededDate'],
]

const foodRules = (offer: PostCategoryMetadata, now: number): Rule[] => [
  [hasNoCategory(offer), 'createPost.validation.selectFoodCategory'],
  [isBlank(offer.title), 'createPost.validation.enterFoodType'],
  [isBelowOne(offer.quantity), 'createPost.validation.enterFoodQuantity'],
  [isBlank(offer.location), 'createPost.validation.enterFoodLocation'],
  [isBlank(offer.contact), 'createPost.validation.enterContact'],
  [!offer.availableDate || !offer.availableTime, 'createPost.validation.selectFoodAvailability'],
  [endsTooSoon(offer, now), 'createPost.validation.futureFoodAvailability'],
  [isNoPrice(offer), 'createPost.validation.enterFoodPrice'],
]

const essentialsRules = (offer: PostCategoryMetadata, now: number): Rule[] => [
  [hasNoCategory(offer), 'createPost.validation.selectCategory'],
  [isBlank(offer.title), 'createPost.validation.enterItemTitle'],
  [isBelowOne(offer.quantity), 'createPost.validation.enterItemQuantity'],
  [isBlank(offer.location), 'createPost.validation.enterItemLocation'],
  [isBlank(offer.contact), 'createPost.validation.enterContact'],
  [!offer.availableDate || !offer.availableTime, 'createPost.validation.selectItemAvailability'],
  [endsTooSoon(offer, now), 'createPost.validation.futureItemAvailability'],
  [isNoPrice(offer), 'createPost.validation.enterItemPrice'],
]

const rules = { blood: bloodRules, food: foodRules, essentials: essentialsRules }

/** The first thing that a request still lacks. */
export const validateCategoryData = (
  kind: RequestKind,
  request: PostCategoryMetadata,
  now = Date.now(),
): Missing | undefined => rules[kind](request, now).find(([isBroken]) => isBroken)?.[1]
