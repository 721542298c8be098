import type { DateOptions } from './datePicker.types'

const pad = (value: number) => String(value).padStart(2, '0')

/** Formats a date as the value of an `<input>` of type "date" or "time". */
export function formatInputValue(date: Date, mode: DateOptions['mode']): string {
  if (mode === 'time') return `${pad(date.getHours())}:${pad(date.getMinutes())}`
  const year = String(date.getFullYear()).padStart(4, '0')
  return `${year}-${pad(date.getMonth() + 1)}-${pad(date.getDate())}`
}

/** Returns `value` with the day or time from `text`. `null`: incomplete, or a day out of bounds. */
export function parseInputValue(text: string, { mode, value, min, max }: DateOptions): Date | null {
  const [first = Number.NaN, second = Number.NaN, third = Number.NaN] = text
    .split(/[-:]/)
    .map(Number)
  const date = new Date(value)
  if (mode === 'time') date.setHours(first, second, 0, 0)
  else date.setFullYear(first, second - 1, third)
  if (Number.isNaN(date.getTime())) return null
  if (mode === 'date') {
    if (min && text < formatInputValue(min, mode)) return null
    if (max && text > formatInputValue(max, mode)) return null
  }
  return date
}
