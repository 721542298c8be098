import { isRefusal, RequestError } from '@/Core/Network/errors'

export type LoadProblem = 'connection' | 'server' | 'refused'

/** Whether there was no way to the server, it had an answer that is no use, or it said no. */
export function loadProblemOf(error: unknown): LoadProblem {
  if (isRefusal(error)) return 'refused'
  return error instanceof RequestError && error.statusCode !== undefined ? 'server' : 'connection'
}
