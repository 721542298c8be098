import { readAvatar } from '@/Core/person'
import { type AnyRecord, isRecord } from '@/Core/records'

/** The profile in the response to a change, as one record; `undefined` if that is no object. */
export function normalizeProfileUpdatePayload(response: unknown): AnyRecord | undefined {
  if (!isRecord(response)) return undefined
  const { user, ...record } = response
  const image = readAvatar(record) ?? readAvatar(user)
  return { ...(isRecord(user) && user), ...record, ...(image && { image }) }
}
