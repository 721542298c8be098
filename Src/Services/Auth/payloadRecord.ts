import { payloadOf } from '@/Core/Network'
import { type AnyRecord, isRecord } from '@/Core/records'

/** The payload of a response; the response itself if the payload is no object, such as a text. */
export function payloadRecord(response: unknown): AnyRecord {
  if (!isRecord(response)) return {}
  const payload = payloadOf(response)
  return isRecord(payload) ? payload : response
}
