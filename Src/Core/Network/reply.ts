import { recordIn } from '@/Core/readers'
import type { HttpReply } from '@/Platform/network/http.types'
import { decryptV2Payload } from './envelope'
import { fitText, getApiErrorFallbackMessage, RequestError } from './errors'
import { noteServerTime } from './serverClock'

/** The body of a reply. Check `success`: the server may refuse with false and a 2xx status. */
export interface ApiResponse<T = unknown> {
  success?: boolean
  message?: string
  responseObject?: T
  data?: T
  hasMore?: boolean
  total?: number
  [field: string]: unknown
}

export interface ReadReply {
  status: number
  body: ApiResponse
  fallback: string
  /** False for a reply that is no JSON, as from a proxy or the login page of a Wi-Fi network. */
  isServers: boolean
}

const NO_CONTENT = 204
const BAD_GATEWAY = 502

const isGood = (status: number) => status >= 200 && status < 300

/** The JSON object or array in a reply. `undefined`: the reply cannot be from the server itself. */
function parseJsonSafely({ status, text }: HttpReply): object | undefined {
  if (status === NO_CONTENT) return {}
  try {
    const value: unknown = JSON.parse(text)
    return typeof value === 'object' && value !== null ? value : undefined
  } catch {
    return undefined
  }
}

export async function handleResponse(reply: HttpReply, address: string): Promise<ReadReply> {
  const record = parseJsonSafely(reply)
  // Only from the server's own replies: a proxy's page may be cached for days, with its old date.
  if (record) noteServerTime(reply.date)
  // A 2xx that is not from the server is no success: the call or the real response was lost.
  const status = !record && isGood(reply.status) ? BAD_GATEWAY : reply.status
  const fallback = getApiErrorFallbackMessage(status, address)
  if (!record) {
    const message = status === reply.status ? reply.text : ''
    const body = { message: fitText(message) || fallback }
    return { status, body, fallback, isServers: false }
  }
  try {
    const body = (await decryptV2Payload(record)) as ApiResponse
    return { status, body, fallback, isServers: true }
  } catch (failure) {
    throw new RequestError(fitText((failure as Error).message) || fallback)
  }
}

export const isSuccess = ({ status }: ReadReply): boolean => isGood(status)

export function isTokenInvalidError({ status, body }: ReadReply): boolean {
  if (status !== 401) return false
  const text = String(body.message ?? body.error ?? '').toLowerCase()
  return /token|jwt|expired|revoked|signature|user not found/.test(text)
}

/** The payload of a reply: in one of two fields, or the reply itself. */
export const contentOf = (reply: ApiResponse): unknown =>
  reply.responseObject ?? reply.data ?? reply

/** The server's reason for a refusal; "" if there is none that can be shown to people. */
export const reasonIn = (reply: ApiResponse): string =>
  fitText(reply.message) || fitText(recordIn(contentOf(reply)).message) || fitText(reply.error)

export const failureOf = ({ status, body, fallback }: ReadReply): RequestError =>
  new RequestError(reasonIn(body) || fallback, status)
