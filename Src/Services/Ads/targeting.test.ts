import { sanitizeAge, sanitizePlacements, sanitizeTargeting } from './targeting'

test.each([
  [{ mode: 'range', minAge: 10, maxAge: 80 }, 'range', 13, 65],
  [{ mode: 'range', minAge: 40, maxAge: 20 }, 'range', 40, 40],
  [{ mode: 'below', minAge: 30, maxAge: 20 }, 'below', 13, 30],
  [{ mode: 'upto', minAge: null, maxAge: '' }, 'upto', 18, 45],
  ['everybody', 'range', 18, 45],
])('%j reaches people of the mode %s from %i to %i', (raw, mode, minAge, maxAge) => {
  expect(sanitizeAge(raw)).toEqual({ mode, minAge, maxAge })
})

test.each([
  [undefined, 25],
  [5, 10],
  [42.5, 43],
  ['300', 200],
])('a radius of %s is one of %i km', (radiusKm, km) => {
  expect(sanitizeTargeting({ locationName: 'Sylhet', radiusKm }).radiusKm).toBe(km)
})

test('an audience keeps what can be used of odd fields', () => {
  const interests = [' Tea ', 'Tea', '', null, ...Array.from({ length: 20 }, (_, i) => `I${i}`)]
  const result = sanitizeTargeting({
    locationName: ' ',
    interests,
    categoryIds: [3, '4', 3, -1, 'x'],
    gender: 'both',
    audienceName: '  ',
  })
  expect(result).toMatchObject({ locationName: 'Global', gender: 'all', advantagePlus: true })
  expect(result.interests).toEqual(['Tea', ...Array.from({ length: 11 }, (_, i) => `I${i}`)])
  expect(result.categoryIds).toEqual([3, 4])
  expect(result).not.toHaveProperty('audienceName')
})

test.each([
  [
    ['tarntalk', 'feed', 'tarntalk', 'billboard'],
    ['tarntalk', 'feed'],
  ],
  [[], ['feed']],
  ['feels', ['feed']],
])('the placements %j are %j', (raw, expected) => {
  expect(sanitizePlacements(raw)).toEqual(expected)
})
