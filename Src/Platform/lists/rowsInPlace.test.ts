import { rowsInPlace } from './rowsInPlace'

const rows = (text: string) => text.split(' ').filter(Boolean)
const keyOf = (row: string) => row.charAt(0)

test.each([
  ['new ones wait, wherever they come', 'a b c', 'x a b y c z', 'a b c'],
  ['what is gone goes', 'a b c', 'x a c', 'a c'],
  ['a changed one changes', 'a b c', 'x a b2 c', 'a b2 c'],
  ['one that moves is in its new place', 'a b c', 'c a b', 'c a b'],
  ['another list comes at once', 'a b c', 'x y', 'x y'],
  ['an emptied one is empty', 'a b c', '', ''],
  ['the first ones come at once', '', 'a b', 'a b'],
])('%s', (_, kept, now, shown) => {
  expect(rowsInPlace(rows(kept), rows(now), keyOf)).toEqual(rows(shown))
})

test('news above and below are no reason to draw anything', () => {
  const kept = rows('a b c')
  expect(rowsInPlace(kept, rows('x a b c y'), keyOf)).toBe(kept)
})
