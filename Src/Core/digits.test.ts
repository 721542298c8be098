import { parseAmount } from './digits'

test.each([
  ['1200', 1200],
  ['1,200', 1200],
  ['1,20,000', 120_000],
  ['12,345,678.90', 12_345_678.9],
  ['১,২০০.৫০', 1200.5],
  ['1,5', 1.5],
  ['1,20', 1.2],
  ['0,500', 0.5],
  ['1,200,5', 1200.5],
  ['10.', 10],
  [' 1 200 ', 1200],
  ['', undefined],
  ['1,2,3', undefined],
  ['1.2.3', undefined],
  ['-5', undefined],
  ['1e3', undefined],
])('somebody who types "%s" means %s', (input, amount) => {
  expect(parseAmount(input)).toBe(amount)
})
