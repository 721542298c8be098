import { type AnyRecord, isRecord } from '@/Core/records'

/** What a reply is about: the server wraps it in one of two fields, or not at all. */
export function resultOf(reply: unknown): AnyRecord {
  if (!isRecord(reply)) return {}
  const inner = reply.responseObject ?? reply.data
  return isRecord(inner) ? inner : reply
}
