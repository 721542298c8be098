import { paisaToBdt } from './useEarningsFormat'

it.each([
  [12.5, '12.50', '১২.৫০'],
  [999.999, '1000.00', '১০০০.০০'],
  [1234, '1.2K', '১.২ হাজার'],
  [999_999, '1000.0K', '৯.৯ লাখ'],
  [2_500_000, '2.5M', '২৫ লাখ'],
  [-5000, '-5000.00', '-৫০০০.০০'],
])('%s is written %s and %s', (amount, english, bengali) => {
  expect(paisaToBdt(amount, 'en')).toBe(english)
  expect(paisaToBdt(amount, 'bn')).toBe(bengali)
})
