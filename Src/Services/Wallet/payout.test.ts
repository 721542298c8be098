import { payoutOf } from './payout'

it.each([
  ['20.50', 20, 0.4, 19.6],
  ['২০.৯৯', 20, 0.4, 19.6],
  ['1,015', 1015, 20.3, 994.7],
  ['', 0, 0, 0],
])('of "%s", %s dollars go out, %s are kept and %s arrive', (typed, amount, fee, net) => {
  expect(payoutOf(typed)).toEqual({ amount, fee, net })
})
