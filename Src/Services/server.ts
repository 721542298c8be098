import {
  type ApiResponse,
  addressOf,
  type CallOptions,
  contentOf,
  FetchClient,
  type FormOptions,
  RequestError,
  reasonIn,
  uploadFormData,
} from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'

export type Query = Record<string, string | number | boolean | null | undefined>

interface Caller {
  /** The access token; by default that of the current session. `null`: call as a guest. */
  token?: string | null
}

interface FormCall extends FormOptions, Caller {
  method?: 'POST' | 'PATCH' | 'PUT'
  timeLimitMs?: number
}

/** The `Authorization` header; none for a guest. */
const bearer = ({ token = currentToken() }: Caller = {}): Record<string, string> =>
  token ? { Authorization: `Bearer ${token}` } : {}

/** Appends a query string, without the values that are null, undefined or "". */
function withQuery(address: string, values: Query = {}): string {
  const pairs = Object.entries(values)
    .filter(([, value]) => value !== undefined && value !== null && value !== '')
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
  return pairs.length ? `${address}?${pairs.join('&')}` : address
}

/** The status of errors for `success: false`. It marks them as refusals, with a known outcome. */
const REFUSED = 200

/**
 * Returns the reply, or throws if it says `success: false`, which the server also sends with status
 * 200. The message is empty if the server gives no reason: callers show a text of their own.
 */
function accepted(reply: ApiResponse): ApiResponse {
  if (reply.success === false) throw new RequestError(reasonIn(reply), REFUSED)
  return reply
}

const callsThatGive = <T>(open: (reply: ApiResponse) => T) => ({
  get: async (path: string, query?: Query, caller?: Caller) =>
    open(accepted(await FetchClient.get(withQuery(addressOf(path), query), bearer(caller)))),

  post: async (path: string, body: object = {}, options?: CallOptions & Caller) =>
    open(accepted(await FetchClient.post(addressOf(path), body, bearer(options), options))),

  patch: async (path: string, body: object = {}, caller?: Caller) =>
    open(accepted(await FetchClient.patch(addressOf(path), body, bearer(caller)))),

  delete: async (path: string, body?: object, options?: CallOptions & Caller) =>
    open(accepted(await FetchClient.delete(addressOf(path), bearer(options), body, options))),

  form: async (path: string, form: FormData, options: FormCall = {}) => {
    const { method = 'POST', timeLimitMs } = options
    const headers = bearer(options)
    return open(
      accepted(await uploadFormData(addressOf(path), method, form, headers, timeLimitMs, options)),
    )
  },
})

/**
 * Calls the server at a path of `API_ENDPOINTS`, as the person who is signed in at that moment.
 * Resolves to the unparsed payload of the reply; rejects if the call fails or is refused.
 *
 * `get` and `patch` are retried. `post`, `delete` and `form` are sent once, since a retry after a
 * lost response could do the same thing twice; `repeatable` allows retries where that does no harm.
 */
export const server = callsThatGive(contentOf)

/** Like `server`, but resolves to the whole reply, for fields that are outside the payload. */
export const serverReply = callsThatGive((reply) => reply)
