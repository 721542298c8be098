import { contentOf } from '@/Core/Network'
import { type AnyRecord, isRecord } from '@/Core/records'

/** The payload of a reply; the reply itself if the payload is a text or otherwise no object. */
export function resultOf(reply: unknown): AnyRecord {
  if (!isRecord(reply)) return {}
  const inner = contentOf(reply)
  return isRecord(inner) ? inner : reply
}
