import { type AnyRecord, isRecord } from '@/Core/records'

const PICTURES = ['image', 'photo_url', 'profile_image'] as const

/** The picture that an answer about a profile gives, however the server wraps and names it. */
function resolveUpdatedProfileImage(reply: unknown, fallback?: string): string | undefined {
  const places = isRecord(reply) ? [reply, reply.user].filter(isRecord) : []
  return [...places.flatMap((place) => PICTURES.map((name) => place[name])), fallback].find(
    (value): value is string => typeof value === 'string' && value.trim() !== '',
  )
}

/** The changed profile as one record; nothing when the answer holds none. */
export function normalizeProfileUpdatePayload(
  reply: unknown,
  fallbackImage?: string,
): AnyRecord | undefined {
  if (!isRecord(reply)) return undefined
  const { user, ...own } = reply
  const image = resolveUpdatedProfileImage(reply, fallbackImage)
  return { ...(isRecord(user) && user), ...own, ...(image !== undefined && { image }) }
}
