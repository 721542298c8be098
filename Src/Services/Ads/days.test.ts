import {
  clampCampaignDates,
  countDays,
  dateToDay,
  dayToDate,
  endOfDay,
  parseDay,
  today,
} from './days'

const day = (date: number) => `2027-03-${String(date).padStart(2, '0')}T12:00:00.000Z`

test('a day begins and ends at midnight in Dhaka', () => {
  expect(today(Date.parse('2027-03-04T17:59:59Z'))).toBe(day(4))
  expect(today(Date.parse('2027-03-04T18:00:00Z'))).toBe(day(5))
  expect(new Date(endOfDay(day(4))).toISOString()).toBe('2027-03-04T18:00:00.000Z')
})

test.each([
  ['2027-03-05', day(5)],
  ['2027-03-05T23:59:00.000+14:00', day(5)],
  ['soon', day(1)],
  [null, day(1)],
])('%s names the day %s', (text, expected) => {
  expect(parseDay(text, day(1))).toBe(expected)
})

test('the calendar of the phone gives back the day that it was given', () => {
  expect(dateToDay(dayToDate(day(5)))).toBe(day(5))
})

test.each<[string, [number, number], number | undefined, [number, number], number]>([
  ['a start in the past', [1, 12], undefined, [10, 12], 3],
  ['a start after the end', [20, 12], undefined, [20, 20], 1],
  ['an end too late', [10, 31], undefined, [10, 16], 7],
  ['one that runs, which keeps its start', [10, 12], 6, [6, 12], 7],
  ['one that runs, shortened to a day that is over', [6, 8], 6, [6, 10], 5],
])('the days of a campaign with %s', (_, [start, end], begun, [from, to], days) => {
  const limits = { minimumDurationDays: 1, maximumDurationDays: 7 }
  const dates = clampCampaignDates(
    day(start),
    day(end),
    limits,
    begun ? day(begun) : undefined,
    day(10),
  )
  expect(dates).toEqual({ startDate: day(from), endDate: day(to) })
  expect(countDays(dates.startDate, dates.endDate)).toBe(days)
})
