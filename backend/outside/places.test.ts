/*
 * Checks place search with partial, older, unpunctuated and Bengali names, and the naming of a
 * point on the map.
 */
import { findNearestPlace, searchPlaces } from './places'

test.each`
  text                               | first
  ${'dhan'}                          | ${/^Dhanmondi, Dhaka/}
  ${'chittagong'}                    | ${/^Chattogram/}
  ${'Coxs bazar'}                    | ${/^Cox’s Bazar/}
  ${'সিলেট'}                         | ${/^সিলেট/}
  ${'বান্দর'}                          | ${/^বান্দরবান/}
  ${'Uttara, Dhaka, Dhaka Division'} | ${/^Uttara/}
`('"$text" finds its place', ({ text, first }) => {
  expect(searchPlaces(text, 5)[0]?.display_name).toMatch(first)
})

test('a point is named after the nearest place, unless all are far', () => {
  expect(findNearestPlace(23.7455, 90.373).display_name).toMatch(/^Dhanmondi/)
  // This point lies in the Bay of Bengal, hundreds of kilometres from the listed places and so
  // beyond the 100 km limit.
  expect(findNearestPlace(18, 88)).toEqual({})
})
