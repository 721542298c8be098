import { parseInputValue } from './dateField'

const value = new Date(2000, 0, 31, 18, 45)
const min = new Date(1990, 0, 1, 23)
const max = new Date(2010, 5, 15, 1)

it.each([
  ['the day of another month', '2004-02-29', new Date(2004, 1, 29, 18, 45)],
  ['the first day', '1990-01-01', new Date(1990, 0, 1, 18, 45)],
  ['the last day', '2010-06-15', new Date(2010, 5, 15, 18, 45)],
  ['a day too late', '2010-06-16', null],
  ['a year half typed', '0019-05-01', null],
  ['an empty field', '', null],
])('reads %s', (_, text, date) => {
  expect(parseInputValue(text, { mode: 'date', value, min, max })).toEqual(date)
})

it('reads a time and keeps the day', () => {
  expect(parseInputValue('07:05', { mode: 'time', value })).toEqual(new Date(2000, 0, 31, 7, 5))
})
