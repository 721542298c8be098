import { API_ENDPOINTS } from '@/Core/Network'
import { ownPersonIn, personId } from '@/Core/person'
import { recordIn } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { currentToken } from '@/Core/Session/token'
import type { CurrentUserProfile } from '@/Core/types'
import { appLockChanges, syncAppLock } from '@/Services/AppLock/appLock'
import { server } from '@/Services/server'
import { justSaved, noteSaved } from './justSaved'

interface Me {
  /** Missing without a session, or if the response has no person. */
  person?: CurrentUserProfile
  /** The side of the reaction tray, "left" or "right", as the server sent it: not validated. */
  reactionMode?: unknown
}

const LIFETIME_MS = 120_000

let kept: { token: string; fetchedAt: number; me: Me } | undefined
let underWay: { token: string; result: Promise<Me> } | undefined

let latestRequest = 0
/** Requests are numbered: responses up to this number may be stale and are not cached. */
let outdated = 0

async function request(token: string): Promise<Me> {
  latestRequest += 1
  const own = latestRequest
  const lockChanges = appLockChanges()
  const response = recordIn(await server.get(API_ENDPOINTS.auth.me))
  const serverPerson = ownPersonIn(isRecord(response.user) ? response.user : response)
  // The server has the ID photos: drop the local "PENDING", which would hide the staff's decision.
  if (serverPerson.verification_status?.toUpperCase() === 'PENDING')
    noteSaved({ verification_status: undefined })
  const person = { ...serverPerson, ...justSaved() }
  const { reaction_mode: reactionMode } = recordIn(response.app_config)
  if (!personId(person)) return { reactionMode }
  const me = { person, reactionMode }
  if (own > outdated) {
    outdated = own
    kept = { token, fetchedAt: Date.now(), me }
    syncAppLock(person, lockChanges)
  }
  return me
}

/** The signed-in person. Unless `force`, uses the 2-minute cache or joins a request in flight. */
export async function fetchMe({ force = false }: { force?: boolean } = {}): Promise<Me> {
  const token = currentToken()
  if (!token) return {}
  if (!force && kept?.token === token && Date.now() - kept.fetchedAt < LIFETIME_MS) return kept.me
  if (!force && underWay?.token === token) return underWay.result

  const own = { token, result: request(token) }
  underWay = own
  try {
    return await own.result
  } finally {
    if (underWay === own) underWay = undefined
  }
}

/** Merges changed fields into the cached profile, so that the old values are not shown again. */
export function patchFetchMeCache(fields: Partial<CurrentUserProfile>): void {
  if (!kept || !isRecord(fields)) return
  const person = { ...kept.me.person, ...fields }
  kept = { ...kept, fetchedAt: Date.now(), me: { ...kept.me, person } }
  outdated = latestRequest
}

/** Call it after a change on the server. Responses in flight may be stale and are not cached. */
export function clearFetchMeCache(): void {
  kept = undefined
  underWay = undefined
  outdated = latestRequest
}

onSignOut('clear', clearFetchMeCache)
