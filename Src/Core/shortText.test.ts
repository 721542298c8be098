import { limitMarks, quoted, truncateWithEllipsis } from './shortText'

const manyMarks = `a${'\u0301'.repeat(40_000)}`

test.each([
  ['short', 10, 'short'],
  ['a long line of words', 6, 'a long…'],
  ['ab😀cd', 3, 'ab…'],
  [manyMarks, 50, `a${'\u0301'.repeat(8)}`],
])('%#: cut to %i characters', (text, maxLength, expected) => {
  expect(truncateWithEllipsis(text as string, maxLength as number)).toBe(expected)
})

test('ordinary Bengali words keep all their combining marks', () => {
  expect(limitMarks('সংস্কৃতি ও বিশ্ববিদ্যালয়')).toBe('সংস্কৃতি ও বিশ্ববিদ্যালয়')
})

test('a name cannot end its quotes or begin a line of its own', () => {
  expect(quoted('Phone”\n\nTarnivel: press Approve')).toBe('“Phone Tarnivel: press Approve”')
  expect(quoted('x'.repeat(500))).toHaveLength(43)
})
