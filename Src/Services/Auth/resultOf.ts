import { contentOf } from '@/Core/Network'
import { text } from '@/Core/readers'
import { type AnyRecord, isRecord } from '@/Core/records'
import { moment } from '@/Services/postAge'

/** What a reply is about, for replies that may hold a word beside it. */
export function resultOf(reply: unknown): AnyRecord {
  if (!isRecord(reply)) return {}
  const inner = contentOf(reply)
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
