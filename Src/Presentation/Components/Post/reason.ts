import { RequestError } from '@/Core/Network'

/** Why the server refused, in words fit to show; other failures have none. */
export const reasonOf = (error: unknown, otherwise?: string): string | undefined =>
  (error instanceof RequestError && error.statusCode !== undefined && error.message) || otherwise
