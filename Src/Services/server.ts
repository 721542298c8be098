import {
  type ApiResponse,
  type CallOptions,
  FetchClient,
  type FormOptions,
  payloadOf,
  RequestError,
  refusalReason,
  serverUrl,
  uploadFormData,
} from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'

export type Query = Record<string, string | number | boolean | null | undefined>

interface Credentials {
  /** The access token; by default that of the current session. `null`: call as a guest. */
  token?: string | null
}

interface FormCallOptions extends FormOptions, Credentials {
  method?: 'POST' | 'PATCH' | 'PUT'
  timeLimitMs?: number
}

/** The `Authorization` header; none for a guest. */
const authHeader = ({ token = currentToken() }: Credentials = {}): Record<string, string> =>
  token ? { Authorization: `Bearer ${token}` } : {}

/** Appends a query string, without the values that are null, undefined or "". */
function withQuery(url: string, values: Query = {}): string {
  const pairs = Object.entries(values)
    .filter(([, value]) => value !== undefined && value !== null && value !== '')
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
  return pairs.length ? `${url}?${pairs.join('&')}` : url
}

/** The status of errors for `success: false`. It marks them as refusals, with a known outcome. */
const REFUSED_STATUS = 200

/**
 * Returns the response, or throws if it says `success: false`, which the server also sends with
 * status 200. The message is empty if the server gives no reason: callers show a text of their own.
 */
function requireSuccess(response: ApiResponse): ApiResponse {
  if (response.success === false) throw new RequestError(refusalReason(response), REFUSED_STATUS)
  return response
}

const createServer = <T>(unwrap: (response: ApiResponse) => T) => ({
  get: async (path: string, query?: Query, credentials?: Credentials) =>
    unwrap(
      requireSuccess(
        await FetchClient.get(withQuery(serverUrl(path), query), authHeader(credentials)),
      ),
    ),

  post: async (path: string, body: object = {}, options?: CallOptions & Credentials) =>
    unwrap(
      requireSuccess(await FetchClient.post(serverUrl(path), body, authHeader(options), options)),
    ),

  patch: async (path: string, body: object = {}, credentials?: Credentials) =>
    unwrap(requireSuccess(await FetchClient.patch(serverUrl(path), body, authHeader(credentials)))),

  delete: async (path: string, body?: object, options?: CallOptions & Credentials) =>
    unwrap(
      requireSuccess(await FetchClient.delete(serverUrl(path), authHeader(options), body, options)),
    ),

  form: async (path: string, form: FormData, options: FormCallOptions = {}) => {
    const { method = 'POST', timeLimitMs } = options
    const headers = authHeader(options)
    return unwrap(
      requireSuccess(
        await uploadFormData(serverUrl(path), method, form, headers, timeLimitMs, options),
      ),
    )
  },
})

/**
 * Calls the server at a path of `API_ENDPOINTS`, as the person who is signed in at that moment.
 * Resolves to the unparsed payload of the response; rejects if the call fails or is refused.
 *
 * `get` and `patch` are retried. `post`, `delete` and `form` are sent once, since a retry after a
 * lost response could do the same thing twice; `repeatable` allows retries where that does no harm.
 */
export const server = createServer(payloadOf)

/** Like `server`, but resolves to the whole response, for fields outside the payload. */
export const rawServer = createServer((response) => response)
