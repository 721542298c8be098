import { payoutOf } from './payout'

it.each([
  ['20.50', 20],
  ['২০.৯৯', 20],
  ['1,015', 1015],
  ['', 0],
])('of "%s", %s dollars go out', (typed, amount) => {
  expect(payoutOf(typed)).toBe(amount)
})
