import { FIRST_ROWS, nextSpan, RowHeights, rowsBetween, spanAfterChange } from './listWindow'

const tops = [0, 100, 300, 400, 900, 1000]

test.each([
  ['the top', 0, 250, { first: 0, end: 2 }],
  ['a row that begins at the lower edge is out', 100, 300, { first: 1, end: 2 }],
  ['inside one tall row', 500, 700, { first: 3, end: 4 }],
  ['beyond the last row', 1200, 1400, { first: 4, end: 5 }],
  ['above the first row', -400, -100, { first: 0, end: 1 }],
])('rows between: %s', (_, from, to, span) => {
  expect(rowsBetween(tops, from, to)).toEqual(span)
})

test('an empty list has no rows in view', () => {
  expect(rowsBetween([0], 0, 500)).toEqual({ first: 0, end: 0 })
})

const span = (first: number, end: number) => ({ first, end })

test.each([
  ['grows one row ahead', span(5, 8), span(5, 8), span(2, 12), true, span(5, 9), false],
  ['grows upwards on the way up', span(5, 8), span(5, 8), span(2, 12), false, span(4, 8), false],
  ['draws missing rows at once', span(5, 8), span(7, 10), span(5, 12), true, span(5, 10), true],
  [
    'leaves the old rows after a jump',
    span(5, 8),
    span(40, 43),
    span(38, 46),
    true,
    span(40, 43),
    true,
  ],
  [
    'removes one far row for each row it adds',
    span(0, 12),
    span(8, 10),
    span(6, 13),
    true,
    span(1, 13),
    false,
  ],
  ['does the same on the way up', span(4, 16), span(6, 8), span(3, 9), false, span(3, 15), false],
  [
    'adds several short rows at a time',
    span(0, 12),
    span(8, 10),
    span(6, 20),
    true,
    span(3, 15),
    false,
    3,
  ],
  [
    'does nothing when all wanted rows are rendered',
    span(0, 12),
    span(7, 9),
    span(4, 12),
    true,
    null,
    false,
  ],
])('next step: %s', (_, drawn, shown, wanted, down, expected, urgent, step = 1) => {
  const kept = span(wanted.first - 2, wanted.end + 2)
  const next = nextSpan(drawn, { shown, wanted, kept, down, step })
  expect(next).toEqual(expected && { span: expected, urgent })
})

const keys = (text: string) => text.split('')

test.each([
  ['rows added at the end', 'abcd', 0, 'abcdefg', span(0, 4)],
  ['rows added above', 'cde', 2, 'xyabcdef', span(4, 7)],
  ['one drawn row deleted', 'cde', 2, 'abcefg', span(2, 4)],
  ['other rows altogether', 'cdefgh', 2, 'rstuvwxyz', span(2, 2 + FIRST_ROWS)],
  ['many rows added below a heading', 'abcd', 0, 'auvwxyzbcd', span(7, 10)],
  ['survivors far apart', 'ab', 0, 'axxxxxxb', span(0, FIRST_ROWS)],
  ['a shorter list', 'hij', 7, 'xyz', span(2, 3)],
  ['emptied', 'abc', 0, '', span(0, 0)],
])('drawn rows after a change: %s', (_, drawn, from, after, expected) => {
  expect(spanAfterChange(keys(drawn), from, keys(after), String)).toEqual(expected)
})

test('a better guess leaves rows above alone, a measured height wins', () => {
  const heights = new RowHeights()
  heights.set('a', 'photo', 400)
  expect(heights.get('b', 'photo', false)).toBe(400)
  heights.set('c', 'photo', 200)
  expect(heights.get('b', 'photo', true)).toBe(400)
  expect(heights.get('b', 'photo', false)).toBe(300)
  heights.set('b', 'photo', 120)
  expect(heights.get('b', 'photo', true)).toBe(120)
})
