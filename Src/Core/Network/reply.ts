import type { HttpReply } from '@/Platform/network/http.types'
import { decryptV2Payload } from './envelope'
import { getApiErrorFallbackMessage, RequestError, sanitizeApiErrorMessage } from './errors'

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
}

function parseJsonSafely(text: string, fallback: string): unknown {
  if (!text) return {}
  try {
    return JSON.parse(text)
  } catch {
    return { message: sanitizeApiErrorMessage(text, fallback) }
  }
}

export function readReply(reply: HttpReply, address: string): ReadReply {
  const fallback = getApiErrorFallbackMessage(reply.status, address)
  const parsed = parseJsonSafely(reply.text, fallback)
  try {
    const body = (decryptV2Payload(parsed) ?? {}) as ApiResponse
    return { status: reply.status, body, fallback }
  } catch (failure) {
    throw new RequestError(sanitizeApiErrorMessage((failure as Error).message, fallback))
  }
}

export const isSuccess = ({ status }: ReadReply): boolean => status >= 200 && status < 300

export function isTokenInvalidError({ status, body }: ReadReply): boolean {
  if (status !== 401) return false
  const text = String(body.message ?? body.error ?? '').toLowerCase()
  return /token|jwt|expired|revoked|signature|user not found/.test(text)
}

export function failureOf({ status, body, fallback }: ReadReply): RequestError {
  const message =
    sanitizeApiErrorMessage(body.message, '') || sanitizeApiErrorMessage(body.error, '') || fallback
  return new RequestError(message, status)
}
