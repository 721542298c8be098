import { dateTimeText } from './dates'

const now = new Date(2026, 11, 30)

test.each([
  [new Date(2001, 2, 5), 'Mar 5, 2001, 12:00 AM', '৫ মার্চ ২০০১, রাত ১২:০০'],
  [new Date(2026, 11, 30, 9, 5), 'Dec 30, 2026, 9:05 AM', '৩০ ডিসেম্বর, সকাল ৯:০৫'],
  [new Date(2026, 7, 1, 12, 45), 'Aug 1, 2026, 12:45 PM', '১ আগস্ট, দুপুর ১২:৪৫'],
  [new Date(2026, 7, 1, 19, 30), 'Aug 1, 2026, 7:30 PM', '১ আগস্ট, সন্ধ্যা ৭:৩০'],
])('tells the moment %s in both languages', (date, english, bengali) => {
  expect([dateTimeText(date, 'en', now), dateTimeText(date, 'bn', now)]).toEqual([english, bengali])
})
