import { getApiErrorFallbackMessage, RequestError } from '@/Core/Network'

const BAD_GATEWAY = 502

/**
 * Returns the result of a parser. If it is `undefined`, throws a 502 error, after which the outcome
 * counts as unknown: an unreadable response does not say whether the server has done anything.
 */
export function requireParsed<T>(parsed: T | undefined): T {
  if (parsed === undefined) {
    throw new RequestError(getApiErrorFallbackMessage(BAD_GATEWAY), BAD_GATEWAY)
  }
  return parsed
}
