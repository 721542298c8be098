import type { RequestDetails, RequestKind } from '@/Services/Posts/requestDetails'
import { checkRequest } from './checkRequest'

const now = new Date(2026, 5, 10, 14, 20).getTime()
const blood: RequestDetails = {
  bloodGroup: 'O-',
  patientName: 'Rahima',
  hospitalName: 'DMC',
  location: 'Dhaka',
  contact: '017',
  neededDate: '2026-06-10',
}
const food: RequestDetails = {
  categoryId: 12,
  title: 'Khichuri',
  location: 'Dhaka',
  contact: '017',
  availableDate: '2026-06-10',
  availableTime: '14:30',
}

it.each<[RequestKind, RequestDetails, string | undefined]>([
  ['blood', blood, undefined],
  ['blood', { ...blood, patientName: ' ' }, 'enterPatientName'],
  ['blood', { ...blood, units: '' }, 'enterUnits'],
  ['blood', { ...blood, neededDate: '2026-06-09' }, 'futureNeededDate'],
  ['food', food, undefined],
  ['food', { ...food, availableTime: '14:29' }, 'futureFoodAvailability'],
  ['food', { ...food, categoryId: -1 }, 'selectFoodCategory'],
  ['food', { ...food, categoryId: -1, customCategory: 'Rice' }, undefined],
  ['food', { ...food, price: 'abc' }, undefined],
  ['essentials', { ...food, isFree: false, price: '0' }, 'enterItemPrice'],
  ['essentials', { ...food, contact: undefined }, 'enterContact'],
])('a request for %s with %j lacks %s', (kind, details, lacks) => {
  expect(checkRequest(kind, details, now)).toBe(lacks && `createPost.validation.${lacks}`)
})
