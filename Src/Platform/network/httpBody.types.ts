import type { HttpRequest } from './http.types'

interface PreparedBody {
  body: XMLHttpRequestBodyInit | null
  /** Call when the exchange has ended. */
  drop?(): void
}

/** Rejects when a file of the body is gone. */
export type PrepareBody = (body: HttpRequest['body']) => Promise<PreparedBody>
