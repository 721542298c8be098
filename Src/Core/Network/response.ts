import { recordOrEmpty } from '@/Core/parsers'
import type { HttpResponse } from '@/Platform/network/http.types'
import { decryptV2Payload } from './envelope'
import { displayableText, getApiErrorFallbackMessage, RequestError } from './errors'
import { updateServerOffset } from './serverClock'

/** The body of a response. Check `success`: the server may refuse with false and a 2xx status. */
export interface ApiResponse<T = unknown> {
  success?: boolean
  message?: string
  responseObject?: T
  data?: T
  hasMore?: boolean
  total?: number
  [field: string]: unknown
}

export interface ParsedResponse {
  status: number
  body: ApiResponse
  fallback: string
  /** False for a response that is no JSON, as from a proxy or a Wi-Fi network's login page. */
  isFromServer: boolean
}

const NO_CONTENT = 204
const BAD_GATEWAY = 502

const isSuccessStatus = (status: number) => status >= 200 && status < 300

/** The JSON object or array in a response. `undefined`: it cannot be from the server itself. */
function parseJsonSafely({ status, text }: HttpResponse): object | undefined {
  if (status === NO_CONTENT) return {}
  try {
    const value: unknown = JSON.parse(text)
    return typeof value === 'object' && value !== null ? value : undefined
  } catch {
    return undefined
  }
}

export async function handleResponse(response: HttpResponse, url: string): Promise<ParsedResponse> {
  const record = parseJsonSafely(response)
  // Only from the server's own responses: a proxy's page may be cached for days, with an old date.
  if (record) updateServerOffset(response.date)
  // A 2xx that is not from the server is no success: the call or the real response was lost.
  const status = !record && isSuccessStatus(response.status) ? BAD_GATEWAY : response.status
  const fallback = getApiErrorFallbackMessage(status, url)
  if (!record) {
    const message = status === response.status ? response.text : ''
    const body = { message: displayableText(message) || fallback }
    return { status, body, fallback, isFromServer: false }
  }
  try {
    const body = (await decryptV2Payload(record)) as ApiResponse
    return { status, body, fallback, isFromServer: true }
  } catch (failure) {
    throw new RequestError(displayableText((failure as Error).message) || fallback)
  }
}

export const isSuccess = ({ status }: ParsedResponse): boolean => isSuccessStatus(status)

export function isTokenInvalidError({ status, body }: ParsedResponse): boolean {
  if (status !== 401) return false
  const text = String(body.message ?? body.error ?? '').toLowerCase()
  return /token|jwt|expired|revoked|signature|user not found/.test(text)
}

/** The payload of a response: in one of two fields, or the response itself. */
export const payloadOf = (response: ApiResponse): unknown =>
  response.responseObject ?? response.data ?? response

/** The server's reason for a refusal; "" if there is none that can be shown to people. */
export const refusalReason = (response: ApiResponse): string =>
  displayableText(response.message) ||
  displayableText(recordOrEmpty(payloadOf(response)).message) ||
  displayableText(response.error)

export const responseError = ({ status, body, fallback }: ParsedResponse): RequestError =>
  new RequestError(refusalReason(body) || fallback, status)
