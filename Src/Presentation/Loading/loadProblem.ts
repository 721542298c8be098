import { isFinalRefusal, RequestError } from '@/Core/Network/errors'

export type LoadProblem = 'connection' | 'server' | 'refused'

/** Why a load failed. "server": an error or a malformed response; "connection": no response. */
export function loadProblemOf(error: unknown): LoadProblem {
  if (isFinalRefusal(error)) return 'refused'
  return error instanceof RequestError && error.statusCode !== undefined ? 'server' : 'connection'
}
