import { contentOf } from '@/Core/Network'
import { type AnyRecord, isRecord } from '@/Core/records'

/** What a reply is about, for replies that may hold a word beside it. */
export function resultOf(reply: unknown): AnyRecord {
  if (!isRecord(reply)) return {}
  const inner = contentOf(reply)
  return isRecord(inner) ? inner : reply
}
