import { ageText } from '@/Presentation/Translations/ages'
import { clockText, dayText, isSameDay, shortWeekday } from '@/Presentation/Translations/dates'
import type { Lookup } from '@/Presentation/Translations/keys'
import { inDigits } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'
import type { Presence } from '@/Services/Messages/presence'
import type { Conversation, MessageContent, MessagePreview } from '@/Services/Messages/records'

type Texts = Lookup<'homeScreen'>

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

const KINDS = {
  gif: 'gif',
  image: 'photo',
  voice: 'voice',
  post: 'sharedPost',
  lostImage: 'cannotShow',
  lostVoice: 'cannotPlay',
  deleted: 'deleted',
} as const

/** A message in one line. */
export const toRelativePreview = (content: MessageContent, t: Texts): string =>
  content.kind === 'text' ? content.text.trim() : t(`messages.${KINDS[content.kind]}`)

/** The newest message of a conversation, sent or not. */
export const latestOf = ({
  unsent,
  lastMessagePreview,
}: Conversation): MessagePreview | undefined => unsent ?? lastMessagePreview

/** When a conversation was last written in. A phone whose clock is late does not push it down. */
export const lastMessageAt = ({ unsent, lastMessagePreview }: Conversation): string =>
  [lastMessagePreview?.at ?? '', unsent?.at ?? ''].sort().at(-1) ?? ''

/** The one that was last written in comes first. */
export const sortConversations = (conversations: readonly Conversation[]): Conversation[] =>
  [...conversations].sort((one, other) => {
    const [at, otherAt] = [lastMessageAt(one), lastMessageAt(other)]
    return at === otherAt ? 0 : at < otherAt ? 1 : -1
  })

/** What was said last. */
export function latestText(conversation: Conversation, t: Texts): string {
  const latest = latestOf(conversation)
  return latest ? toRelativePreview(latest.content, t) : t('messages.startChatting')
}

/** What was said last, and that one has said it oneself. */
export function latestLine(conversation: Conversation, t: Texts): string {
  const text = latestText(conversation, t)
  if (conversation.unsent) return t('messages.notSentYet', { text })
  const { isOwn, content } = latestOf(conversation) ?? {}
  return isOwn && content?.kind !== 'deleted' ? t('messages.you', { text }) : text
}

/** The time in a row of the inbox, in as few letters as there is room for. */
export function rowTime(at: string, t: Texts, language: Language, now: number): string {
  const time = Date.parse(at)
  if (Number.isNaN(time)) return ''
  const age = now - time
  if (age < MINUTE) return t('messages.now')
  if (age < HOUR) {
    return t('messages.minutes', { count: inDigits(Math.floor(age / MINUTE), language) })
  }
  const date = new Date(time)
  if (isSameDay(date, new Date(now))) return clockText(date, language)
  if (isSameDay(date, new Date(now - DAY))) return t('messages.yesterday')
  return age < 7 * DAY ? shortWeekday(date, language) : dayText(date, language)
}

/** How long a request waits, in whole hours and days. */
export const requestAge = (at: string, t: Texts, language: Language, now: number): string =>
  ageText(
    at,
    {
      justNow: () => t('messages.now'),
      minutes: () => t('messages.now'),
      hours: (count) => t('messages.hoursAgo', { count }),
      days: (count) => t('messages.daysAgo', { count }),
    },
    language,
    now,
  )

const SEEN = [
  { below: HOUR, unit: MINUTE, key: 'seenMinutesAgo' },
  { below: DAY, unit: HOUR, key: 'seenHoursAgo' },
  { below: Number.POSITIVE_INFINITY, unit: DAY, key: 'seenDaysAgo' },
] as const

/** Whether somebody is there, above their messages. */
export function presenceLine(
  { isOnline, lastSeenAt }: Presence,
  t: Texts,
  language: Language,
  now: number,
): string {
  if (isOnline) return t('messages.activeNow')
  const age = now - Date.parse(lastSeenAt ?? '')
  if (Number.isNaN(age)) return t('messages.offline')
  if (age < 2 * MINUTE) return t('messages.seenJustNow')
  const { unit, key } = SEEN.find(({ below }) => age < below) ?? SEEN[2]
  return t(`messages.${key}`, { count: inDigits(Math.floor(age / unit), language) })
}
