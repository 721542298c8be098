import { avatarIn } from '@/Core/person'
import { type AnyRecord, isRecord } from '@/Core/records'

/** The profile in the reply to a change, as one record; `undefined` if the reply is no object. */
export function normalizeProfileUpdatePayload(reply: unknown): AnyRecord | undefined {
  if (!isRecord(reply)) return undefined
  const { user, ...own } = reply
  const image = avatarIn(own) ?? avatarIn(user)
  return { ...(isRecord(user) && user), ...own, ...(image && { image }) }
}
