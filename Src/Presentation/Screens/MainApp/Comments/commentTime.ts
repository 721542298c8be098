import { dayText } from '@/Presentation/Translations/dates'
import type { Lookup } from '@/Presentation/Translations/keys'
import { inDigits } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

/** How old a comment is, in as few letters as the line has room for. */
export function formatCommentTime(
  time: string | undefined,
  t: Lookup<'homeScreen'>,
  language: Language,
  now = Date.now(),
): string {
  const age = now - Date.parse(time ?? '')
  const count = (unit: number) => ({ number: inDigits(Math.floor(age / unit), language) })
  // A phone whose clock is slow must not place a comment in the future.
  if (!time || !(age >= MINUTE)) return t('comments.justNow')
  if (age < HOUR) return t('comments.minutes', count(MINUTE))
  if (age < DAY) return t('comments.hours', count(HOUR))
  if (age < 7 * DAY) return t('comments.days', count(DAY))
  return dayText(new Date(time), language)
}
