import { serverNow } from '@/Core/Network'

/** Noon in Greenwich, so that the day stays the same wherever it is read. */
export const toStableDateOfBirthIso = (day: Date): string =>
  new Date(Date.UTC(day.getFullYear(), day.getMonth(), day.getDate(), 12)).toISOString()

/** The same calendar day here; nothing when the text holds no date. */
export function normalizeDateOfBirth(text?: string): Date | undefined {
  const date = new Date(text || '')
  if (Number.isNaN(date.getTime())) return undefined
  return new Date(date.getUTCFullYear(), date.getUTCMonth(), date.getUTCDate())
}

export function ageOn(today: Date, birthDate: Date): number {
  const years = today.getFullYear() - birthDate.getFullYear()
  const months = today.getMonth() - birthDate.getMonth()
  const isBefore = months < 0 || (months === 0 && today.getDate() < birthDate.getDate())
  return years - (isBefore ? 1 : 0)
}

/** The latest day of birth that can be chosen. */
export function getAdultMaximumDate(): Date {
  const today = new Date(serverNow())
  return new Date(today.getFullYear() - 18, today.getMonth(), today.getDate())
}
