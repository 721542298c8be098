import { recordIn } from '@/Core/readers'
import type { HttpReply } from '@/Platform/network/http.types'
import { decryptV2Payload } from './envelope'
import { fitText, getApiErrorFallbackMessage, RequestError } from './errors'
import { noteServerTime } from './serverClock'

/**
 * The body of a reply. `success` false with a 2xx status is how the server usually refuses, so
 * every reader looks at it.
 */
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
  /** False: something on the way answered, a proxy or the sign-in page of a network. */
  isServers: boolean
}

const NO_CONTENT = 204
const BAD_GATEWAY = 502

const isGood = (status: number) => status >= 200 && status < 300

/** The record or list in a reply. The server sends nothing else; whoever stands in its way does. */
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
  // A page on the way may come from a copy that is days old.
  if (record) noteServerTime(reply.date)
  // The call has not reached the server, or its answer got lost: no success, whatever the status.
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

/** What a reply is about: the server wraps it in one of two fields, or not at all. */
export const contentOf = (reply: ApiResponse): unknown =>
  reply.responseObject ?? reply.data ?? reply

/** Why the server refuses, in its own words; empty when none are fit to show. */
export const reasonIn = (reply: ApiResponse): string =>
  fitText(reply.message) || fitText(recordIn(contentOf(reply)).message) || fitText(reply.error)

export const failureOf = ({ status, body, fallback }: ReadReply): RequestError =>
  new RequestError(reasonIn(body) || fallback, status)
