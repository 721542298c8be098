import { formatSearchCount, formatStatistic, groupDigits, moneyText, shortCount } from './numbers'

test.each([
  [0, '0', '০'],
  [999, '999', '৯৯৯'],
  [1234567, '1,234,567', '১২,৩৪,৫৬৭'],
  [-1234.5, '-1,234.5', '-১,২৩৪.৫'],
])('%s is written %s and %s', (value, english, bengali) => {
  expect([groupDigits(value, 'en'), groupDigits(value, 'bn')]).toEqual([english, bengali])
})

test.each([
  [12.5, 'USD', 2, '$12.50', '$১২.৫০'],
  [125000, 'BDT', 0, '৳1,25,000', '৳১,২৫,০০০'],
  [-1234.567, 'EUR', 2, '-EUR 1,234.57', '-EUR ১,২৩৪.৫৭'],
  [Number.NaN, 'USD', 2, '$0.00', '$০.০০'],
])(
  '%s %s with %s decimals is written %s and %s',
  (amount, currency, decimals, english, bengali) => {
    expect(moneyText(amount, currency, 'en', decimals)).toBe(english)
    expect(moneyText(amount, currency, 'bn', decimals)).toBe(bengali)
  },
)

test.each([
  [0, '0', '০'],
  [999, '999', '৯৯৯'],
  [1000, '1.0K', '১ হাজার'],
  [99_999, '100.0K', '৯৯ হাজার'],
  [150_000, '150.0K', '১.৫ লাখ'],
  [2_000_000, '2.0M', '২০ লাখ'],
  [1_000_000_000, '1000.0M', '১০০ কোটি'],
])('%d in short', (count, english, bengali) => {
  expect([formatStatistic(count, 'en'), formatStatistic(count, 'bn')]).toEqual([english, bengali])
})

test.each([
  [999, '999', '999'],
  [1000, '1.0K', '1K'],
  [9999, '10.0K', '10K'],
  [12_500, '13K', '12.5K'],
  [10_000_000, '10M', '10M'],
  [1_500_000_000, '1500M', '1.5B'],
])('%i found, and %i people', (count, found, people) => {
  expect([formatSearchCount(count, 'en'), shortCount(count, 'en')]).toEqual([found, people])
})
