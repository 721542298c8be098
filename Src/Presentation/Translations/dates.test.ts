import { momentText } from './dates'

test.each([
  [new Date(2001, 2, 5), 'March 5, 2001, 12:00 AM', '৫ মার্চ ২০০১, রাত ১২:০০'],
  [new Date(2026, 11, 30, 9, 5), 'December 30, 2026, 9:05 AM', '৩০ ডিসেম্বর ২০২৬, সকাল ৯:০৫'],
  [new Date(2026, 7, 1, 12, 45), 'August 1, 2026, 12:45 PM', '১ আগস্ট ২০২৬, দুপুর ১২:৪৫'],
  [new Date(2026, 7, 1, 19, 30), 'August 1, 2026, 7:30 PM', '১ আগস্ট ২০২৬, সন্ধ্যা ৭:৩০'],
])('tells the moment %s in both languages', (date, english, bengali) => {
  expect([momentText(date, 'en'), momentText(date, 'bn')]).toEqual([english, bengali])
})
