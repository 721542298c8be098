import dayjs from 'dayjs'
import 'dayjs/locale/bn'
import relativeTime from 'dayjs/plugin/relativeTime'
import type { FeedItem } from './records'

dayjs.extend(relativeTime)

const TIME =
  /^(\d{4})(?:-(\d\d)(?:-(\d\d)(?:[T ](\d\d):(\d\d)(?::(\d\d)(?:\.(\d+))?)?(?:(Z)|([+-]\d\d):?(\d\d))?)?)?)?$/i

const isoOf = (time: number | string): string => {
  const date = new Date(time)
  return Number.isNaN(date.getTime()) ? '' : date.toISOString()
}

/** Engines differ in what they parse, so a time is written out in full first. None means UTC. */
function isoOfText(text: string): string {
  const found = TIME.exec(text)
  if (!found) return /^\d+$/.test(text) ? isoOf(Number(text)) : ''
  const [, year, month = '01', day = '01', hour = '00', minute = '00'] = found
  const [second = '00', fraction = '', , offsetHour, offsetMinute] = found.slice(6)
  const milliseconds = fraction.padEnd(3, '0').slice(0, 3)
  const zone = offsetHour ? `${offsetHour}:${offsetMinute}` : 'Z'
  return isoOf(`${year}-${month}-${day}T${hour}:${minute}:${second}.${milliseconds}${zone}`)
}

/** A server time as ISO text in UTC; "" when it is no time. */
export function toIsoTime(value: unknown): string {
  if (typeof value === 'number') return isoOf(value)
  return typeof value === 'string' ? isoOfText(value.trim()) : ''
}

/** The same, but a text that is no time comes back as it was. */
export const normalizeBackendTimestamp = (value: unknown): string =>
  toIsoTime(value) || (typeof value === 'string' ? value.trim() : '')

const inBengaliDigits = (text: string) =>
  text.replace(/\d/g, (digit) => String.fromCharCode(0x09e6 + Number(digit)))

/** How long ago a server time was, such as "5 minutes ago"; "" when it is no time. */
export function formatFeedTimestamp(
  value: unknown,
  language: string = dayjs.locale(),
  now = Date.now(),
): string {
  const time = Date.parse(toIsoTime(value))
  if (Number.isNaN(time)) return ''
  // A phone whose clock is slow must not place a new post in the future.
  const age = dayjs(Math.min(time, now))
  return language === 'bn'
    ? inBengaliDigits(age.locale('bn').from(now))
    : age.locale('en').from(now)
}

/** The age to draw for a post. Old stored records know only the text they were made with. */
export const postAge = (
  { createdAt, postDate }: Pick<FeedItem, 'createdAt' | 'postDate'>,
  language: string,
  now?: number,
): string => formatFeedTimestamp(createdAt, language, now) || postDate
