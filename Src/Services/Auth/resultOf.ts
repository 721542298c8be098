import { payloadOf } from '@/Core/Network'
import { type AnyRecord, isRecord } from '@/Core/records'

/** The payload of a reply; the reply itself if the payload is a text or otherwise no object. */
export function payloadRecord(response: unknown): AnyRecord {
  if (!isRecord(response)) return {}
  const payload = payloadOf(response)
  return isRecord(payload) ? payload : response
}
