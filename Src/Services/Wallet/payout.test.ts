import { parsePayoutAmount } from './payout'

it.each([
  ['20.50', 20],
  ['২০.৯৯', 20],
  ['1,015', 1015],
  ['', 0],
])('typing "%s" pays out %s dollars', (input, amount) => {
  expect(parsePayoutAmount(input)).toBe(amount)
})
