import { API_ENDPOINTS } from '@/Core/Network'
import { personId } from '@/Core/person'
import { isRecord } from '@/Core/records'
import { onSignOut } from '@/Core/Session/sessionTasks'
import type { CurrentUserProfile } from '@/Core/types'
import { server } from '@/Services/server'

interface AppConfig {
  reaction_mode?: 'left' | 'right'
}

export interface FetchMeResult {
  success: boolean
  responseObject?: CurrentUserProfile
  app_config?: AppConfig
  message?: string
}

type MeReply = CurrentUserProfile & { user?: CurrentUserProfile; app_config?: AppConfig }

const LIFETIME_MS = 120_000

let kept: { token: string; fetchedAt: number; data: FetchMeResult } | undefined
let underWay: { token: string; result: Promise<FetchMeResult> } | undefined

let latestRequest = 0
/** An answer to this request or an earlier one is older than what we know. */
let outdated = 0

async function request(token: string): Promise<FetchMeResult> {
  latestRequest += 1
  const own = latestRequest
  const reply = await server.get<MeReply>(API_ENDPOINTS.auth.me, token)
  const profile = reply.responseObject?.user ?? reply.responseObject
  const data = {
    success: Boolean(profile),
    responseObject: profile ?? undefined,
    app_config: reply.responseObject?.app_config,
  }
  if (personId(profile) && own > outdated) {
    outdated = own
    kept = { token, fetchedAt: Date.now(), data }
  }
  return data
}

/** The signed-in person. Calls at the same time share one request, and its answer serves 2 minutes. */
export async function fetchMe(
  token?: string | null,
  { force = false }: { force?: boolean } = {},
): Promise<FetchMeResult> {
  const bare = typeof token === 'string' ? token.trim() : ''
  if (!bare) return { success: false, message: 'No auth token' }
  if (!force && kept?.token === bare && Date.now() - kept.fetchedAt < LIFETIME_MS) return kept.data
  if (!force && underWay?.token === bare) return underWay.result

  const own = { token: bare, result: request(bare) }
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
  const responseObject = { ...kept.data.responseObject, ...fields }
  kept = { ...kept, fetchedAt: Date.now(), data: { ...kept.data, responseObject } }
  outdated = latestRequest
}

/** After a change on the server. Requests under way may carry the former state, so they don't count. */
export function clearFetchMeCache(): void {
  kept = undefined
  underWay = undefined
  outdated = latestRequest
}

onSignOut('clear', clearFetchMeCache)
