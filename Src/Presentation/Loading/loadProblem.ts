import { RequestError } from '@/Core/Network/errors'

export type LoadProblem = 'connection' | 'server'

/** Whether there was no way to the server, or it had an answer that is no use. */
export const loadProblemOf = (error: unknown): LoadProblem =>
  error instanceof RequestError && error.statusCode !== undefined ? 'server' : 'connection'
