import { shortDateTimeText, shortDayText } from '@/Presentation/Translations/dates'
import type { TranslateFunction } from '@/Presentation/Translations/keys'
import { formatDigits } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'
import type { Contest, ContestFormat, ContestPrize } from '@/Services/Contests/contest'
import { getMillisecondsRemaining, hasEnded } from '@/Services/Contests/contestRules'

type Translate = TranslateFunction<'homeScreen'>

const MINUTE_MS = 60_000
const [MINUTES_PER_HOUR, MINUTES_PER_DAY] = [60, 24 * 60]

/** "2d 3h left" */
export function getContestRemainingLabel(
  endDate: string | undefined,
  now: number,
  t: Translate,
  language: Language,
): string {
  const remaining = getMillisecondsRemaining(endDate, now)
  if (remaining === undefined) return t('contest.deadlineUnavailable')
  if (remaining <= 0) return t('contest.ended')
  const minutesLeft = Math.floor(remaining / MINUTE_MS)
  const formatCount = (count: number) => formatDigits(Math.floor(count), language)
  const hours = formatCount((minutesLeft % MINUTES_PER_DAY) / MINUTES_PER_HOUR)
  if (minutesLeft >= MINUTES_PER_DAY)
    return t('contest.daysLeft', { days: formatCount(minutesLeft / MINUTES_PER_DAY), hours })
  const minutes = formatCount(
    minutesLeft < MINUTES_PER_HOUR ? Math.max(1, minutesLeft) : minutesLeft % MINUTES_PER_HOUR,
  )
  return minutesLeft >= MINUTES_PER_HOUR
    ? t('contest.hoursLeft', { hours, minutes })
    : t('contest.minutesLeft', { minutes })
}

const parseDate = (time: string | undefined): Date | undefined => {
  const date = new Date(time ?? '')
  return Number.isNaN(date.getTime()) ? undefined : date
}

/** "Ends Mar 5, 11:59 PM", or "Ended …" with the same time. */
export function getContestDeadlineLabel(
  endDate: string | undefined,
  t: Translate,
  language: Language,
  now?: number,
): string {
  const date = parseDate(endDate)
  if (!date) return t('contest.deadlineUnavailable')
  const value = shortDateTimeText(date, language)
  return hasEnded(endDate, now) ? t('contest.endedAt', { value }) : t('contest.endsAt', { value })
}

/** "Mar 5, 2027"; empty if the date is missing or invalid. */
export function formatContestDate(time: string | undefined, language: Language): string {
  const date = parseDate(time)
  return date ? shortDayText(date, language) : ''
}

export const getContestSubmissionLabel = (
  { createdAt, startDate }: Pick<Contest, 'createdAt' | 'startDate'>,
  t: Translate,
  language: Language,
): string => formatContestDate(createdAt ?? startDate, language) || t('contest.justNow')

const FORMAT_LABELS = {
  ALL: 'contest.allFormats',
  PHOTO: 'contest.photosOnly',
  FLICK: 'contest.flickOnly',
  VIDEO: 'contest.feelsOnly',
} as const

export const getContestAllowedTypeLabel = (
  { allowedTypes }: Pick<Contest, 'allowedTypes'>,
  t: Translate,
): string => t(FORMAT_LABELS[allowedTypes])

/** The kinds of entries that a host can allow. The texts are translation keys. */
export const CONTEST_ALLOWED_TYPES = [
  { value: 'ALL', label: 'contest.all', helper: 'contest.allHelper' },
  { value: 'PHOTO', label: 'contest.photo', helper: 'contest.photoHelper' },
  { value: 'FLICK', label: 'contest.flick', helper: 'contest.flickHelper' },
  { value: 'VIDEO', label: 'contest.feels', helper: 'contest.videoHelper' },
] as const satisfies { value: ContestFormat; label: string; helper: string }[]

/** The page that hosts the contest, or else the person who submitted it. */
export const hostOf = ({ page, creator }: Pick<Contest, 'page' | 'creator'>) =>
  page ?? creator ?? {}

export const getContestHostName = (
  contest: Pick<Contest, 'page' | 'creator'>,
  t: Translate,
): string => hostOf(contest).name ?? t('contest.hostFallback')

/** "Position #3"; `undefined` without a position. */
export const getContestViewerPositionLabel = (
  { viewerPosition }: Pick<Contest, 'viewerPosition'>,
  t: Translate,
  language: Language,
): string | undefined =>
  viewerPosition
    ? t('contest.position', { position: formatDigits(viewerPosition, language) })
    : undefined

/** The title of a prize, and the smaller line below it. */
export function prizeTexts(
  { title, description }: ContestPrize,
  place: number,
  t: Translate,
  language: Language,
): [title: string, line: string] {
  const byRanking = t('contest.prizeByRanking')
  if (title) return [title, description ?? byRanking]
  return [
    description ?? t('contest.prizeNumber', { place: formatDigits(place, language) }),
    byRanking,
  ]
}
