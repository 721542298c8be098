import { type ApiResponse, RequestError, sanitizeApiErrorMessage } from '@/Core/Network'

/** Passes a reply on. The server also refuses with a good status and `success` false: that raises. */
export function accepted<T>(reply: ApiResponse<T>): ApiResponse<T> {
  if (reply.success === false) throw new RequestError(sanitizeApiErrorMessage(reply.message))
  return reply
}
