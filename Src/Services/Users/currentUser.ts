import { API_ENDPOINTS } from '@/Core/Network'
import { recordOrEmpty } from '@/Core/parsers'
import { parseCurrentUser, personId } from '@/Core/person'
import { isRecord } from '@/Core/records'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { currentToken } from '@/Core/Session/token'
import type { CurrentUserProfile } from '@/Core/types'
import { appLockChangeCount, syncAppLock } from '@/Services/AppLock/appLock'
import { server } from '@/Services/server'
import { recentlySavedFields, rememberSavedFields } from './justSaved'

interface CurrentUser {
  /** Missing without a session, or if the response has no person. */
  person?: CurrentUserProfile
  /** The side of the reaction tray, "left" or "right", as the server sent it: not validated. */
  reactionMode?: unknown
}

const CACHE_MS = 120_000

let cached: { token: string; fetchedAt: number; me: CurrentUser } | undefined
let inFlight: { token: string; result: Promise<CurrentUser> } | undefined

let latestRequestNumber = 0
/** Requests are numbered: responses up to this number may be stale and are not cached. */
let lastIgnoredRequest = 0

/** Loads the signed-in person. Caches the response, unless it may be stale. */
async function requestMe(token: string): Promise<CurrentUser> {
  latestRequestNumber += 1
  const requestNumber = latestRequestNumber
  const lockChangeCount = appLockChangeCount()
  const response = recordOrEmpty(await server.get(API_ENDPOINTS.auth.me))
  const serverPerson = parseCurrentUser(isRecord(response.user) ? response.user : response)
  // The server has the ID photos: drop the local "PENDING", which would hide the staff's decision.
  if (serverPerson.verification_status?.toUpperCase() === 'PENDING')
    rememberSavedFields({ verification_status: undefined })
  const person = { ...serverPerson, ...recentlySavedFields() }
  const { reaction_mode: reactionMode } = recordOrEmpty(response.app_config)
  if (!personId(person)) return { reactionMode }
  const me = { person, reactionMode }
  if (requestNumber > lastIgnoredRequest) {
    lastIgnoredRequest = requestNumber
    cached = { token, fetchedAt: Date.now(), me }
    syncAppLock(person, lockChangeCount)
  }
  return me
}

/** The signed-in person. Unless `force`, uses the 2-minute cache or joins a request in flight. */
export async function fetchMe({ force = false }: { force?: boolean } = {}): Promise<CurrentUser> {
  const token = currentToken()
  if (!token) return {}
  if (!force && cached?.token === token && Date.now() - cached.fetchedAt < CACHE_MS)
    return cached.me
  if (!force && inFlight?.token === token) return inFlight.result

  const request = { token, result: requestMe(token) }
  inFlight = request
  try {
    return await request.result
  } finally {
    if (inFlight === request) inFlight = undefined
  }
}

/** Merges changed fields into the cached profile, so that the old values are not shown again. */
export function patchFetchMeCache(fields: Partial<CurrentUserProfile>): void {
  if (!cached || !isRecord(fields)) return
  const person = { ...cached.me.person, ...fields }
  cached = { ...cached, fetchedAt: Date.now(), me: { ...cached.me, person } }
  lastIgnoredRequest = latestRequestNumber
}

/** Call it after a change on the server. Responses in flight may be stale and are not cached. */
export function clearFetchMeCache(): void {
  cached = undefined
  inFlight = undefined
  lastIgnoredRequest = latestRequestNumber
}

onSignOut('clear', clearFetchMeCache)
