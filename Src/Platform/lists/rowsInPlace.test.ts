import { withoutNewRows } from './rowsInPlace'

const rows = (text: string) => text.split(' ').filter(Boolean)
const keyOf = (row: string) => row.charAt(0)

test.each([
  ['new rows are held back, wherever they are added', 'a b c', 'x a b y c z', 'a b c'],
  ['removed rows disappear', 'a b c', 'x a c', 'a c'],
  ['a changed row is updated', 'a b c', 'x a b2 c', 'a b2 c'],
  ['a moved row is in its new position', 'a b c', 'c a b', 'c a b'],
  ['a list without any of the old rows is shown at once', 'a b c', 'x y', 'x y'],
  ['an emptied one is empty', 'a b c', '', ''],
  ['the first rows are shown at once', '', 'a b', 'a b'],
])('%s', (_, shown, data, expected) => {
  expect(withoutNewRows(rows(shown), rows(data), keyOf)).toEqual(rows(expected))
})

test('held-back rows above and below cause no re-render', () => {
  const shown = rows('a b c')
  expect(withoutNewRows(shown, rows('x a b c y'), keyOf)).toBe(shown)
})
