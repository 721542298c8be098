import { formatTimeAgo } from '@/Presentation/Translations/ages'
import { clockText, dayText, isSameDay, shortWeekday } from '@/Presentation/Translations/dates'
import type { TranslateFunction } from '@/Presentation/Translations/keys'
import { formatDigits } from '@/Presentation/Translations/numbers'
import type { Language } from '@/Presentation/Translations/translator'
import type { Presence } from '@/Services/Messages/presence'
import type { Conversation, MessageContent, MessagePreview } from '@/Services/Messages/records'

type Translate = TranslateFunction<'homeScreen'>

const MINUTE = 60_000
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR

const KIND_TEXTS = {
  gif: 'gif',
  image: 'photo',
  voice: 'voice',
  post: 'sharedPost',
  lostImage: 'cannotShow',
  lostVoice: 'cannotPlay',
  deleted: 'deleted',
} as const

/** A message as a short text: its own text, or its kind, such as "Photo". */
export const toRelativePreview = (content: MessageContent, t: Translate): string =>
  content.kind === 'text' ? content.text.trim() : t(`messages.${KIND_TEXTS[content.kind]}`)

/** The newest message that is not sent yet; if there is none, the last message of the chat. */
export const newestMessageOf = ({
  unsent,
  lastMessagePreview,
}: Conversation): MessagePreview | undefined => unsent ?? lastMessagePreview

/**
 * The time of the chat's last message or of the one not sent yet, whichever is later: if the
 * phone's clock is slow, the unsent message can seem older than the last one.
 */
export const lastMessageAt = ({ unsent, lastMessagePreview }: Conversation): string =>
  [lastMessagePreview?.at ?? '', unsent?.at ?? ''].sort().at(-1) ?? ''

/** Sorts conversations by their newest message, the latest first. */
export const sortConversations = (conversations: readonly Conversation[]): Conversation[] =>
  [...conversations].sort((a, b) => {
    const [aTime, bTime] = [lastMessageAt(a), lastMessageAt(b)]
    return aTime === bTime ? 0 : aTime < bTime ? 1 : -1
  })

/** The message from `newestMessageOf` as text; without one, an invitation to start chatting. */
export function newestMessageText(conversation: Conversation, t: Translate): string {
  const newest = newestMessageOf(conversation)
  return newest ? toRelativePreview(newest.content, t) : t('messages.startChatting')
}

/** Like `newestMessageText`, but says if the message is the user's own or not sent yet. */
export function newestMessageLine(conversation: Conversation, t: Translate): string {
  const text = newestMessageText(conversation, t)
  if (conversation.unsent) return t('messages.notSentYet', { text })
  const { isOwn, content } = newestMessageOf(conversation) ?? {}
  return isOwn && content?.kind !== 'deleted' ? t('messages.you', { text }) : text
}

/** The time in a row of the inbox, as short as possible: "5m", "10:30 AM" or a weekday. */
export function inboxTime(sentAt: string, t: Translate, language: Language, now: number): string {
  const time = Date.parse(sentAt)
  if (Number.isNaN(time)) return ''
  const age = now - time
  if (age < MINUTE) return t('messages.now')
  if (age < HOUR) {
    return t('messages.minutes', { count: formatDigits(Math.floor(age / MINUTE), language) })
  }
  const date = new Date(time)
  if (isSameDay(date, new Date(now))) return clockText(date, language)
  if (isSameDay(date, new Date(now - DAY))) return t('messages.yesterday')
  return age < 7 * DAY ? shortWeekday(date, language) : dayText(date, language)
}

/** The age of a message request in hours or days; "Now" during the first hour. */
export const requestAge = (sentAt: string, t: Translate, language: Language, now: number): string =>
  formatTimeAgo(
    sentAt,
    {
      justNow: () => t('messages.now'),
      minutes: () => t('messages.now'),
      hours: (count) => t('messages.hoursAgo', { count }),
      days: (count) => t('messages.daysAgo', { count }),
    },
    language,
    now,
  )

const LAST_SEEN_UNITS = [
  { maxAge: HOUR, unit: MINUTE, key: 'seenMinutesAgo' },
  { maxAge: DAY, unit: HOUR, key: 'seenHoursAgo' },
  { maxAge: Number.POSITIVE_INFINITY, unit: DAY, key: 'seenDaysAgo' },
] as const

/** The line at the top of a chat: whether the other person is online, or when they last were. */
export function presenceLine(
  { isOnline, lastSeenAt }: Presence,
  t: Translate,
  language: Language,
  now: number,
): string {
  if (isOnline) return t('messages.activeNow')
  const age = now - Date.parse(lastSeenAt ?? '')
  if (Number.isNaN(age)) return t('messages.offline')
  if (age < 2 * MINUTE) return t('messages.seenJustNow')
  const { unit, key } = LAST_SEEN_UNITS.find(({ maxAge }) => age < maxAge) ?? LAST_SEEN_UNITS[2]
  return t(`messages.${key}`, { count: formatDigits(Math.floor(age / unit), language) })
}
