import { daysToContestEnd } from './contestEnd'

const noon = new Date(2026, 4, 10, 12, 0)
const dateAt = (day: number, hour: number) => new Date(2026, 4, day, hour).toISOString()

it.each([
  ['tomorrow, early', dateAt(11, 1), 1],
  ['in five days', dateAt(15, 23), 5],
  ['this evening', dateAt(10, 20), 0],
  ['this morning', dateAt(10, 9), 'ended'],
  ['yesterday', dateAt(9, 23), 'ended'],
  ['today, without an hour', '2026-05-10', 0],
  ['no date', 'someday', undefined],
  ['nothing', undefined, undefined],
])('a contest that ends %s', (_, endDate, expected) => {
  expect(daysToContestEnd(endDate, noon.getTime())).toBe(expected)
})
