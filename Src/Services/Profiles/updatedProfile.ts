import { avatarIn } from '@/Core/person'
import { type AnyRecord, isRecord } from '@/Core/records'

/** The changed profile as one record; nothing when the answer holds none. */
export function normalizeProfileUpdatePayload(reply: unknown): AnyRecord | undefined {
  if (!isRecord(reply)) return undefined
  const { user, ...own } = reply
  const image = avatarIn(own) ?? avatarIn(user)
  return { ...(isRecord(user) && user), ...own, ...(image && { image }) }
}
