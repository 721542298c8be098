import type { PostCategoryMetadata, RequestKind } from '@/Services/Posts/reading/requestDetails'
import { validateCategoryData } from './validateCategoryData'

const now = new Date(2026, 5, 10, 14, 20).getTime()
const blood: PostCategoryMetadata = {
  bloodGroup: 'O-',
  patientName: 'Rahima',
  hospitalName: 'DMC',
  location: 'Dhaka',
  contact: '017',
  neededDate: '2026-06-10',
}
const food: PostCategoryMetadata = {
  categoryId: 12,
  title: 'Khichuri',
  location: 'Dhaka',
  contact: '017',
  availableDate: '2026-06-10',
  availableTime: '14:30',
}

it.each<[RequestKind, PostCategoryMetadata, string | undefined]>([
  ['blood', blood, undefined],
  ['blood', { ...blood, patientName: ' ' }, 'enterPatientName'],
  ['blood', { ...blood, units: '' }, 'enterUnits'],
  ['blood', { ...blood, neededDate: '2026-06-09' }, 'futureNeededDate'],
  ['food', food, undefined],
  ['food', { ...food, availableTime: '14:29' }, 'futureFoodAvailability'],
  ['food', { ...food, availableDate: undefined, availableTime: undefined }, undefined],
  ['food', { ...food, availableDate: '' }, 'selectFoodAvailability'],
  ['food', { ...food, categoryId: -1 }, 'selectFoodCategory'],
  ['food', { ...food, categoryId: -1, customCategory: 'Rice' }, undefined],
  ['food', { ...food, price: 'abc' }, undefined],
  ['essentials', { ...food, isFree: false, price: '0' }, 'enterItemPrice'],
  ['essentials', { ...food, contact: undefined }, 'enterContact'],
])('a request for %s with %j lacks %s', (kind, details, expected) => {
  expect(validateCategoryData(kind, details, now)).toBe(
    expected && `createPost.validation.${expected}`,
  )
})
