import { API_ENDPOINTS, type ApiResponse } from '@/Core/Network'
import { type AnyRecord, isRecord } from '@/Core/records'
import type { CurrentUserProfile, Id, PersonProfile } from '@/Core/types'
import { appendFile } from '@/Platform/files/files'
import type { FilePart } from '@/Platform/files/files.types'
import { server } from '@/Services/server'

type Token = string | null | undefined
type ProfileReply = PersonProfile & { user?: PersonProfile }

const recordOf = (value: unknown): AnyRecord => (isRecord(value) ? value : {})

/** The number under which to ask again when a profile came without the viewer's relation to it. */
function idForRelation(reply: ApiResponse): Id | null {
  const payload = recordOf(reply.responseObject ?? reply.data)
  const user = isRecord(payload.user) ? payload.user : payload
  const connected = recordOf(payload.connected ?? user.connected)
  const relation = [payload, user, connected]
    .flatMap(({ friendship_status, is_following }) => [friendship_status, is_following])
    .concat(connected.is_friend)
  const isThere = relation.some((value) => value !== undefined && value !== null)
  return isThere ? null : ((user.id ?? payload.id ?? null) as Id | null)
}

/** A person by number, text id or user name. */
export async function fetchUserProfile(identifier: Id, token?: Token) {
  const { byId, byUserId } = API_ENDPOINTS.users
  const fetchAt = async (path: string) => server.get<ProfileReply>(path, token)
  if (/^\d+$/.test(String(identifier))) return fetchAt(byId(identifier))

  const reply = await fetchAt(byUserId(identifier))
  const id = idForRelation(reply)
  return id === null ? reply : fetchAt(byId(id)).catch(() => reply)
}

export async function updateUsername(userId: Id, username: string, token: Token) {
  return server.patch<CurrentUserProfile>(API_ENDPOINTS.users.username(userId), token, { username })
}

const upload = (path: string, form: FormData, token: Token, timeLimitMs: number) =>
  server.form<CurrentUserProfile>(path, token, form, { timeLimitMs, repeatable: true })

/** `form` holds the fields to change, and the picture as the file "image". */
export const updateUserProfile = async (userId: Id, form: FormData, token: Token) =>
  upload(API_ENDPOINTS.users.byId(userId), form, token, 60_000)

/** `form` holds "current_photos", the list of covers that stay, and the new files "cover_photos". */
export const updateCoverPhotos = async (userId: Id, form: FormData, token: Token) =>
  upload(API_ENDPOINTS.users.coverPhotos(userId), form, token, 60_000)

export async function updateUserProfileVideo(
  userId: Id,
  { uri, type, name }: Partial<FilePart> & { uri: string },
  token: Token,
) {
  const form = new FormData()
  appendFile(form, 'video', { uri, type: type || 'video/mp4', name: name || 'profile-video.mp4' })
  return upload(API_ENDPOINTS.users.profileVideo(userId), form, token, 120_000)
}
