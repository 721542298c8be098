import { foundCount } from './foundCount'

it.each([
  [999, '999'],
  [1000, '1.0K'],
  [9999, '10.0K'],
  [12_500, '13K'],
  [1_000_000, '1.0M'],
  [10_000_000, '10M'],
])('%i people are written as %s', (count, text) => {
  expect(foundCount(count, 'en')).toBe(text)
})
