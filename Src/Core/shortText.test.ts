import { quoted, shortText, withoutPiles } from './shortText'

const pile = `a${'\u0301'.repeat(40_000)}`

test.each([
  ['short', 10, 'short'],
  ['a long line of words', 6, 'a long…'],
  ['ab😀cd', 3, 'ab…'],
  [pile, 50, `a${'\u0301'.repeat(8)}`],
])('%#: cut to %i characters', (text, most, shown) => {
  expect(shortText(text as string, most as number)).toBe(shown)
})

test('ordinary Bengali words keep all their combining marks', () => {
  expect(withoutPiles('সংস্কৃতি ও বিশ্ববিদ্যালয়')).toBe('সংস্কৃতি ও বিশ্ববিদ্যালয়')
})

test('a name cannot end its quotes or begin a line of its own', () => {
  expect(quoted('Phone”\n\nTarnivel: press Approve')).toBe('“Phone Tarnivel: press Approve”')
  expect(quoted('x'.repeat(500))).toHaveLength(43)
})
