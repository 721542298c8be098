import { updateServerOffset } from '@/Core/Network/serverClock'
import { translator } from '@/Presentation/Translations/translator'
import { offerState, requestDate, requestPrice } from './requestRules'

const NOW = new Date(2026, 4, 10, 12, 0).getTime()

it.each([
  ['ACTIVE', undefined, true, 'active', '#16A34A'],
  ['active', '2026-05-10T12:01:00', true, 'active', '#16A34A'],
  ['ACTIVE', '2026-05-10T11:59:00', false, 'expired', '#DC2626'],
  ['ACTIVE', '2026-05-10T06:01:00Z', true, 'active', '#16A34A'],
  ['ACTIVE', '2026-05-10T05:59:00Z', false, 'expired', '#DC2626'],
  ['FULFILLED', undefined, false, 'fulfilled', '#2563EB'],
  ['FULFILLED', '2026-05-09T12:00:00', false, 'fulfilled', '#DC2626'],
  ['CANCELLED', undefined, false, 'cancelled', '#6B7280'],
  ['PAUSED', undefined, false, 'active', '#6B7280'],
])('an offer that is %s until %s', (status, available_until, isOpen, label, colour) => {
  expect(offerState({ status, available_until }, NOW)).toMatchObject({ isOpen, label, colour })
})

it('ends an offer in Bangladesh time, whatever time zone and clock the phone has', () => {
  updateServerOffset('Sun, 10 May 2026 06:00:00 GMT')
  const isOpen = (time: string) =>
    offerState({ status: 'ACTIVE', available_until: `2026-05-10T${time}:00` }).isOpen
  expect([isOpen('11:59'), isOpen('12:01')]).toEqual([false, true])
})

it.each([
  ['2026-05-10', '10 May 2026', '১০ মে ২০২৬'],
  ['2026-12-31T23:59:00', '31 Dec 2026', '৩১ ডিসেম্বর ২০২৬'],
  ['soon', undefined, undefined],
  ['0000-00-00T00:00:00Z', undefined, undefined],
  [undefined, undefined, undefined],
])('the date %s', (date, english, bengali) => {
  expect([requestDate(date, 'en'), requestDate(date, 'bn')]).toEqual([english, bengali])
})

it.each([
  [{ is_free: true, price: 20 }, 'Free', 'ফ্রি'],
  [{ is_free: false, price: 850 }, '৳850', '৳৮৫০'],
  [{ is_free: false, price: 1250000.5 }, '৳12,50,000.5', '৳১২,৫০,০০০.৫'],
  [{ is_free: false, price: 'much' as never }, '৳0', '৳০'],
])('the price of %j', (offer, english, bengali) => {
  expect(requestPrice(offer, 'en', translator.getT('homeScreen', 'en'))).toBe(english)
  expect(requestPrice(offer, 'bn', translator.getT('homeScreen', 'bn'))).toBe(bengali)
})
