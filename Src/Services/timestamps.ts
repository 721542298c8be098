import { toBengaliDigits } from '@/Core/digits'
import { serverNow } from '@/Core/Network'
import { nonEmptyText, type Parser } from '@/Core/parsers'

const TIME_PATTERN =
  /^(\d{4})(?:-(\d\d)(?:-(\d\d)(?:[T ](\d\d):(\d\d)(?::(\d\d)(?:\.(\d+))?)?(?:(Z)|([+-]\d\d):?(\d\d))?)?)?)?$/i

const toIso = (time: number | string): string => {
  const date = new Date(time)
  return Number.isNaN(date.getTime()) ? '' : date.toISOString()
}

/**
 * Parses a time. Adds missing parts first, such as the zone (UTC), as JavaScript engines parse
 * incomplete times differently.
 */
function textToIso(text: string): string {
  const match = TIME_PATTERN.exec(text)
  if (!match) return /^\d+$/.test(text) ? toIso(Number(text)) : ''
  const [, year, month = '01', day = '01', hour = '00', minute = '00'] = match
  const [second = '00', fraction = '', , offsetHour, offsetMinute] = match.slice(6)
  const milliseconds = fraction.padEnd(3, '0').slice(0, 3)
  const zone = offsetHour ? `${offsetHour}:${offsetMinute}` : 'Z'
  return toIso(`${year}-${month}-${day}T${hour}:${minute}:${second}.${milliseconds}${zone}`)
}

/** A server time as an ISO string in UTC; "" if it is invalid. */
export function normalizeBackendTimestamp(value: unknown): string {
  if (typeof value === 'number') return toIso(value)
  return typeof value === 'string' ? textToIso(value.trim()) : ''
}

const DATE_ONLY = /^\d{4}(-\d\d){0,2}$/

/**
 * Reads a server time as an ISO string. Dates without a time, and invalid texts, stay unchanged.
 */
export const parseTime: Parser<string> = (value) => {
  const text = nonEmptyText(value)
  return text && !DATE_ONLY.test(text) ? normalizeBackendTimestamp(text) || text : text
}

const MINUTE = 60
const HOUR = 60 * MINUTE
const DAY = 24 * HOUR
const MONTH = 30.44 * DAY
const YEAR = 365.25 * DAY

/** Texts for ages under `below` seconds. "#" is replaced by the age, in units of `unit` seconds. */
const AGES = [
  { below: 45, unit: 1, en: 'a few seconds', bn: 'কয়েক সেকেন্ড' },
  { below: 1.5 * MINUTE, unit: MINUTE, en: 'a minute', bn: 'এক মিনিট' },
  { below: 45 * MINUTE, unit: MINUTE, en: '# minutes', bn: '# মিনিট' },
  { below: 1.5 * HOUR, unit: HOUR, en: 'an hour', bn: 'এক ঘণ্টা' },
  { below: 22 * HOUR, unit: HOUR, en: '# hours', bn: '# ঘণ্টা' },
  { below: 1.5 * DAY, unit: DAY, en: 'a day', bn: 'এক দিন' },
  { below: 26 * DAY, unit: DAY, en: '# days', bn: '# দিন' },
  { below: 1.5 * MONTH, unit: MONTH, en: 'a month', bn: 'এক মাস' },
  { below: 10.5 * MONTH, unit: MONTH, en: '# months', bn: '# মাস' },
  { below: 1.5 * YEAR, unit: YEAR, en: 'a year', bn: 'এক বছর' },
  { below: Number.POSITIVE_INFINITY, unit: YEAR, en: '# years', bn: '# বছর' },
]

/** How long ago a server time was, such as "5 minutes ago"; "" if it is invalid. */
export function formatFeedTimestamp(value: unknown, language = 'en', now = serverNow()): string {
  // Not below 0: until the server's time is known, a slow phone clock puts new posts in the future.
  const seconds = Math.max(0, now - Date.parse(normalizeBackendTimestamp(value))) / 1000
  const age = AGES.find(({ below }) => seconds < below)
  if (!age) return ''
  const count = Math.round(seconds / age.unit)
  return language === 'bn'
    ? `${age.bn.replace('#', toBengaliDigits(count))} আগে`
    : `${age.en.replace('#', String(count))} ago`
}

/** The age shown on a post. Records from an old cache have only `postDate`, a finished text. */
export const postAge = (
  { createdAt, postDate = '' }: { createdAt?: string; postDate?: string },
  language: string,
  now?: number,
): string => formatFeedTimestamp(createdAt, language, now) || postDate
