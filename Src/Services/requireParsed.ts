import { getApiErrorFallbackMessage, RequestError } from '@/Core/Network'

const BAD_GATEWAY = 502

/** What a reader made of an answer. An answer without it leaves open what the server has done. */
export function requireParsed<T>(read: T | undefined): T {
  if (read === undefined) {
    throw new RequestError(getApiErrorFallbackMessage(BAD_GATEWAY), BAD_GATEWAY)
  }
  return read
}
