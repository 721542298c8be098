import type { HttpRequest } from './http.types'

interface PreparedBody {
  body: XMLHttpRequestBodyInit | null
  /** Deletes the temporary file made for a `FileSlice`. Call it when the request has ended. */
  cleanUp?(): void
}

/** Rejects if a file of the body does not exist. */
export type PrepareBody = (body: HttpRequest['body']) => Promise<PreparedBody>
