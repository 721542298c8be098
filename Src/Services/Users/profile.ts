import { API_ENDPOINTS } from '@/Core/Network'
import { recordOrEmpty } from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import type { Id } from '@/Core/types'
import type { FilePart } from '@/Platform/files/files.types'
import { buildFormData } from '@/Services/buildFormData'
import { server } from '@/Services/server'

/** The id to refetch a profile by if it lacks the viewer's relation to the person; else `null`. */
function idIfRelationMissing(response: unknown): Id | null {
  const payload = recordOrEmpty(response)
  const user = isRecord(payload.user) ? payload.user : payload
  const connected = recordOrEmpty(payload.connected ?? user.connected)
  const relationValues = [payload, user, connected]
    .flatMap(({ friendship_status, is_following }) => [friendship_status, is_following])
    .concat(connected.is_friend)
  const hasRelation = relationValues.some((value) => value !== undefined && value !== null)
  return hasRelation ? null : ((user.id ?? payload.id ?? null) as Id | null)
}

/** Fetches a profile by numeric id, text id or user name. Returns the server's raw record. */
export async function fetchUserProfile(identifier: Id): Promise<unknown> {
  const { byId, byUserId } = API_ENDPOINTS.users
  if (/^\d+$/.test(String(identifier))) return server.get(byId(identifier))

  const person = await server.get(byUserId(identifier))
  const id = idIfRelationMissing(person)
  return id === null ? person : server.get(byId(id)).catch(() => person)
}

/** Returns the server's raw record of the changed person, as the other updates here do. */
export const updateUsername = async (userId: Id, username: string): Promise<unknown> =>
  server.patch(API_ENDPOINTS.users.username(userId), { username })

const upload = (path: string, form: FormData, timeLimitMs: number) =>
  server.form(path, form, { timeLimitMs, repeatable: true })

/** `form` holds the fields to change, and the picture as the file "image". */
export const updateUserProfile = async (userId: Id, form: FormData) =>
  upload(API_ENDPOINTS.users.byId(userId), form, 60_000)

/**
 * `form` holds "current_photos", the list of covers that stay, and the new files "cover_photos".
 */
export const updateCoverPhotos = async (userId: Id, form: FormData) =>
  upload(API_ENDPOINTS.users.coverPhotos(userId), form, 60_000)

export async function updateUserProfileVideo(
  userId: Id,
  { uri, type, name }: Partial<FilePart> & { uri: string },
) {
  const video = { uri, type: type || 'video/mp4', name: name || 'profile-video.mp4' }
  return upload(API_ENDPOINTS.users.profileVideo(userId), buildFormData({ video }), 120_000)
}
