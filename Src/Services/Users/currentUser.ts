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
  /** None without a session, or when the answer names nobody. */
  person?: CurrentUserProfile
  /** The side of the reaction tray that the server knows of. */
  reactionMode?: unknown
}

const LIFETIME_MS = 120_000

let kept: { token: string; fetchedAt: number; me: Me } | undefined
let underWay: { token: string; result: Promise<Me> } | undefined

let latestRequest = 0
/** An answer to this request or an earlier one is older than what we know. */
let outdated = 0

async function request(token: string): Promise<Me> {
  latestRequest += 1
  const own = latestRequest
  const lockChanges = appLockChanges()
  const response = recordIn(await server.get(API_ENDPOINTS.auth.me))
  const serverPerson = ownPersonIn(isRecord(response.user) ? response.user : response)
  // The papers have arrived: from now on the staff's decision counts.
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

/** The signed-in person. Calls at the same time share one request, and its answer serves 2 minutes. */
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

/** Lays changed fields over the kept profile, so that nobody is shown the former ones. */
export function patchFetchMeCache(fields: Partial<CurrentUserProfile>): void {
  if (!kept || !isRecord(fields)) return
  const person = { ...kept.me.person, ...fields }
  kept = { ...kept, fetchedAt: Date.now(), me: { ...kept.me, person } }
  outdated = latestRequest
}

/** After a change on the server. Requests under way may carry the former state, so they don't count. */
export function clearFetchMeCache(): void {
  kept = undefined
  underWay = undefined
  outdated = latestRequest
}

onSignOut('clear', clearFetchMeCache)
