import { parseBoolean, recordOrEmpty } from '@/Core/parsers'
import { parseCurrentUser } from '@/Core/person'
import { mergeIntoShownUser } from '@/Core/Session/ownPerson'
import { sessionNumber } from '@/Core/Session/sessionNumber'
import { getRefreshToken, getStoredAuthSession, persistAuthSession } from '@/Core/Storage/storage'
import type { AuthSession } from '@/Core/Storage/storage.types'
import { Store } from '@/Core/Store/store'
import { updateUser } from '@/Core/Store/userSlice'
import { send } from '@/Platform/network/http'
import { BASE_URL } from './baseUrls'
import { getDeviceIdentityHeaders } from './deviceIdentity'
import { API_ENDPOINTS } from './endpoints'
import {
  type ApiResponse,
  handleResponse,
  isSuccess,
  type ParsedResponse,
  payloadOf,
  responseError,
} from './response'

export const REFRESH_URL = BASE_URL + API_ENDPOINTS.auth.refresh

/**
 * With these statuses the server rejects a refresh token, which ends the session. Any other failure
 * may be temporary, even the same status if it comes from a firewall.
 */
const REJECTION_STATUSES = [400, 401, 403]
const isRejected = ({ status, isFromServer }: ParsedResponse) =>
  isFromServer && REJECTION_STATUSES.includes(status)

async function applyRefreshedSession(body: ApiResponse): Promise<string | null> {
  // The token can be in the payload or next to it.
  const payload = { ...body, ...recordOrEmpty(payloadOf(body)) } as Partial<AuthSession>
  const token = payload.token
  if (typeof token !== 'string' || !token) return null
  const person = payload.user && parseCurrentUser(payload.user)
  const stored: Partial<AuthSession> = (await getStoredAuthSession()) ?? {}
  const session: Partial<AuthSession> = {
    token,
    refreshToken:
      typeof payload.refreshToken === 'string'
        ? payload.refreshToken
        : (stored.refreshToken ?? null),
    tokenType: payload.tokenType ?? stored.tokenType ?? 'Bearer',
    expiresIn: payload.expiresIn ?? stored.expiresIn ?? null,
    refreshExpiresIn: payload.refreshExpiresIn ?? stored.refreshExpiresIn ?? null,
    roles: payload.roles,
    scopes: payload.scopes,
    isFirstTime: false,
    isProfileComplete:
      person?.isProfileComplete ??
      parseBoolean(stored.isProfileComplete) ??
      parseBoolean(stored.user?.isProfileComplete),
  }
  const user = person && { user: { ...stored.user, ...person } }
  await persistAuthSession({ ...session, ...user, isLogin: true })
  // Without `isLogin`: it may be false while a new person fills in the profile form, and a change
  // of it would restart the form.
  Store.dispatch(updateUser({ ...session, user: person && mergeIntoShownUser(person) }))
  return token
}

async function requestNewToken(session: number): Promise<string | null> {
  const refreshToken = await getRefreshToken()
  if (!refreshToken) return null
  const httpResponse = await send({
    method: 'POST',
    url: REFRESH_URL,
    headers: { 'Content-Type': 'application/json', ...(await getDeviceIdentityHeaders()) },
    body: JSON.stringify({ refreshToken }),
    timeoutMs: 20_000,
  })
  const response = await handleResponse(httpResponse, REFRESH_URL)
  if (sessionNumber() !== session || isRejected(response)) return null
  const token = isSuccess(response) ? await applyRefreshedSession(response.body) : null
  if (!token) throw responseError(response)
  return token
}

/**
 * After a refresh, only one more is allowed within this time: an endpoint that refuses every token
 * would otherwise cause an endless loop.
 */
const MIN_TOKEN_LIFE_MS = 60_000

interface TokenRefresh {
  session: number
  newToken: Promise<string | null>
  /** `undefined` while the refresh is in flight. */
  result?: { token: string; refreshedAt: number }
  /** Whether the previous refresh was less than `MIN_TOKEN_LIFE_MS` before this one. */
  followsRecentRefresh: boolean
}

let latestRefresh: TokenRefresh | undefined

const hasFreshToken = ({ result }: TokenRefresh) =>
  !!result && Date.now() - result.refreshedAt < MIN_TOKEN_LIFE_MS

/**
 * The token to retry a refused call with; null if the session is over. Concurrent calls share a
 * refresh, and a late call with the old token gets its result. If the server refuses a new token
 * too, one more refresh checks whether the session has ended. A token refused after that is
 * returned unchanged: the caller then gives up.
 */
export function refreshAccessToken(session: number, rejectedToken: string): Promise<string | null> {
  const previous = latestRefresh?.session === session ? latestRefresh : undefined
  const followsRecentRefresh = !!previous && hasFreshToken(previous)
  const reusesPrevious =
    followsRecentRefresh &&
    (previous.followsRecentRefresh || previous.result?.token !== rejectedToken)
  if (previous && (reusesPrevious || !previous.result)) return previous.newToken

  const current: TokenRefresh = {
    session,
    newToken: requestNewToken(session),
    followsRecentRefresh,
  }
  latestRefresh = current
  const forget = () => {
    if (latestRefresh === current) latestRefresh = undefined
  }
  current.newToken.then((token) => {
    if (token) current.result = { token, refreshedAt: Date.now() }
    else forget()
  }, forget)
  return current.newToken
}
