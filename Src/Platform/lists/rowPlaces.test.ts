import { placesFor, type RowPlace } from './rowPlaces'

/** "a1" stands for the row "a", drawn in place 1; capitals are of another type. */
const places = (text: string): RowPlace[] =>
  text.split(' ').map((place) => ({
    key: place.charAt(0),
    type: /[A-Z]/.test(place) ? 'video' : 'post',
    id: Number(place.charAt(1)),
    turn: 0,
  }))
const names = (text: string) =>
  text.split('').map((key) => ({ key, type: /[A-Z]/.test(key) ? 'video' : 'post' }))
const told = (all: RowPlace[]) => all.map(({ key, id, turn }) => `${key}${id}${turn ? '*' : ''}`)

test.each([
  ['a new row takes the place of the one that left', 'a1 b2 c3', 'bcd', true, 'b2 c3 d1*'],
  ['also on the way up', 'b2 c3 d1', 'abc', true, 'a1* b2 c3'],
  ['a row of another type gets a place of its own', 'a1 b2', 'bC', true, 'b2 C3'],
  ['two leave, and one is needed', 'a1 b2 c3', 'cd', true, 'c3 d1*'],
  ['all may be others', 'a1 b2 c3', 'bcd', false, 'b2 c3 d4'],
  ['the order changes', 'a1 b2', 'ba', false, 'b2 a1'],
])('%s', (_, before, rows, mayTakeOver, expected) => {
  expect(told(placesFor(names(rows), places(before), mayTakeOver))).toEqual(expected.split(' '))
})
