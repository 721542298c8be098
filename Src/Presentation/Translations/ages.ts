import { serverNow } from '@/Core/Network'
import { dayText } from './dates'
import type { TranslateFunction } from './keys'
import { formatDigits } from './numbers'
import type { Language } from './translator'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

interface AgeWords {
  justNow(): string
  minutes(count: string): string
  hours(count: string): string
  days(count: string): string
}

/** How long ago `time` was, in minutes, hours or days; after a week its date. "" if invalid. */
export function formatTimeAgo(
  time: string | undefined,
  words: AgeWords,
  language: Language,
  now = serverNow(),
): string {
  const date = new Date(time ?? '')
  const age = now - date.getTime()
  if (Number.isNaN(age)) return ''
  const count = (unit: number) => formatDigits(Math.floor(age / unit), language)
  // Also for times in the future: the phone's clock may be slow until the server's time is known.
  if (age < MINUTE) return words.justNow()
  if (age < HOUR) return words.minutes(count(MINUTE))
  if (age < DAY) return words.hours(count(HOUR))
  if (age < 7 * DAY) return words.days(count(DAY))
  return dayText(date, language)
}

/** "5m ago" */
export const timeAgo = (
  time: string | undefined,
  t: TranslateFunction<'homeScreen'>,
  language: Language,
  now?: number,
): string =>
  formatTimeAgo(
    time,
    {
      justNow: () => t('notificationScreen.justNow'),
      minutes: (count) => t('notificationScreen.minutesAgo', { count }),
      hours: (count) => t('notificationScreen.hoursAgo', { count }),
      days: (count) => t('notificationScreen.daysAgo', { count }),
    },
    language,
    now,
  )
