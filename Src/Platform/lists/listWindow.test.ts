import { INITIAL_ROWS, nextRange, RowHeights, rangeAfterChange, rowsBetween } from './listWindow'

const tops = [0, 100, 300, 400, 900, 1000]

test.each([
  ['the top', 0, 250, { first: 0, end: 2 }],
  ['a row that begins at the lower edge is out', 100, 300, { first: 1, end: 2 }],
  ['inside one tall row', 500, 700, { first: 3, end: 4 }],
  ['beyond the last row', 1200, 1400, { first: 4, end: 5 }],
  ['above the first row', -400, -100, { first: 0, end: 1 }],
])('rows between: %s', (_, from, to, range) => {
  expect(rowsBetween(tops, from, to)).toEqual(range)
})

test('an empty list has no rows in view', () => {
  expect(rowsBetween([0], 0, 500)).toEqual({ first: 0, end: 0 })
})

const range = (first: number, end: number) => ({ first, end })

test.each([
  ['grows one row ahead', range(5, 8), range(5, 8), range(2, 12), true, range(5, 9), false],
  [
    'grows upwards on the way up',
    range(5, 8),
    range(5, 8),
    range(2, 12),
    false,
    range(4, 8),
    false,
  ],
  ['draws missing rows at once', range(5, 8), range(7, 10), range(5, 12), true, range(5, 10), true],
  [
    'leaves the old rows after a jump',
    range(5, 8),
    range(40, 43),
    range(38, 46),
    true,
    range(40, 43),
    true,
  ],
  [
    'removes one far row for each row it adds',
    range(0, 12),
    range(8, 10),
    range(6, 13),
    true,
    range(1, 13),
    false,
  ],
  [
    'does the same on the way up',
    range(4, 16),
    range(6, 8),
    range(3, 9),
    false,
    range(3, 15),
    false,
  ],
  [
    'adds several short rows at a time',
    range(0, 12),
    range(8, 10),
    range(6, 20),
    true,
    range(3, 15),
    false,
    3,
  ],
  [
    'does nothing when all wanted rows are rendered',
    range(0, 12),
    range(7, 9),
    range(4, 12),
    true,
    null,
    false,
  ],
])(
  'next step: %s',
  (_, rendered, visible, target, isScrollingDown, expected, urgent, batchSize = 1) => {
    const keepWithin = range(target.first - 2, target.end + 2)
    const next = nextRange(rendered, { visible, target, keepWithin, isScrollingDown, batchSize })
    expect(next).toEqual(expected && { range: expected, urgent })
  },
)

const keys = (text: string) => text.split('')

test.each([
  ['rows added at the end', 'abcd', 0, 'abcdefg', range(0, 4)],
  ['rows added above', 'cde', 2, 'xyabcdef', range(4, 7)],
  ['one drawn row deleted', 'cde', 2, 'abcefg', range(2, 4)],
  ['other rows altogether', 'cdefgh', 2, 'rstuvwxyz', range(2, 2 + INITIAL_ROWS)],
  ['many rows added below a heading', 'abcd', 0, 'auvwxyzbcd', range(7, 10)],
  ['survivors far apart', 'ab', 0, 'axxxxxxb', range(0, INITIAL_ROWS)],
  ['a shorter list', 'hij', 7, 'xyz', range(2, 3)],
  ['emptied', 'abc', 0, '', range(0, 0)],
])('drawn rows after a change: %s', (_, rendered, from, after, expected) => {
  expect(rangeAfterChange(keys(rendered), from, keys(after), String)).toEqual(expected)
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
