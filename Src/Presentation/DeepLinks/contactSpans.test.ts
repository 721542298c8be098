import { linkContacts } from './contactSpans'
import { parseSpans } from './linkSpans'

test.each([
  ['Call 01712-345678, or 019 1234 5678.', ['tel:01712-345678', 'tel:019 1234 5678']],
  ['রক্ত লাগবে: ০১৭১২৩৪৫৬৭৮', ['tel:01712345678']],
  ['+8801712345678 and +44 20 7946 0958', ['tel:+8801712345678', 'tel:+44 20 7946 0958']],
  ['ask nabila.k+blood@mail.example.', ['mailto:nabila.k+blood@mail.example']],
  ['https://a.example/01712345678', ['https://a.example/01712345678']],
  ['on 01-12-2026 at 10:30, 2026-12-30 14 00', []],
  ['bKash 9A01712345678901, ৳15000 20000 30000', []],
])('%s leads to %j', (text, urls) => {
  const spans = linkContacts(parseSpans(text))
  expect(spans.flatMap(({ url }) => url ?? [])).toEqual(urls)
  expect(spans.map((span) => span.text).join('')).toBe(text)
})
