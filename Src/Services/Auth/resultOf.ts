import { text } from '@/Core/readers'
import { type AnyRecord, isRecord } from '@/Core/records'
import { moment } from '@/Services/postAge'

/** What a reply is about: the server wraps it in one of two fields, or not at all. */
export function resultOf(reply: unknown): AnyRecord {
  if (!isRecord(reply)) return {}
  const inner = reply.responseObject ?? reply.data
  return isRecord(inner) ? inner : reply
}

/** A record whose fields of these names hold texts, times ("…At") or nothing; one that is missing stays so. */
export const withTexts = (record: AnyRecord, names: string[]): AnyRecord => ({
  ...record,
  ...Object.fromEntries(
    names
      .filter((name) => name in record)
      .map((name) => [name, (name.endsWith('At') ? moment : text)(record[name])]),
  ),
})
