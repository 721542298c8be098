import {
  type ApiResponse,
  addressOf,
  type CallOptions,
  FetchClient,
  type FormOptions,
  RequestError,
  sanitizeApiErrorMessage,
  uploadFormData,
} from '@/Core/Network'

type Token = string | null | undefined
export type Query = Record<string, string | number | boolean | null | undefined>

interface FormCall extends FormOptions {
  method?: 'POST' | 'PATCH' | 'PUT'
  timeLimitMs?: number
}

/** The header that says who calls; nothing for a guest. */
const bearer = (token: Token): Record<string, string> =>
  token ? { Authorization: `Bearer ${token}` } : {}

/** Adds the values to an address. Those that are missing or empty are left out; 0 is sent. */
export function withQuery(address: string, values: Query = {}): string {
  const pairs = Object.entries(values)
    .filter(([, value]) => value !== undefined && value !== null && value !== '')
    .map(([name, value]) => `${name}=${encodeURIComponent(String(value))}`)
  return pairs.length ? `${address}?${pairs.join('&')}` : address
}

/** Not the network's fault, and no use in asking again. */
const REFUSED = 200

/**
 * Passes a reply on. The server also refuses with a good status and `success` false: that raises.
 * Without a reason of the server's the caller's own words serve.
 */
export function accepted<T>(reply: ApiResponse<T>): ApiResponse<T> {
  if (reply.success === false)
    throw new RequestError(sanitizeApiErrorMessage(reply.message, ''), REFUSED)
  return reply
}

/**
 * The way of every signed-in call: a path of `API_ENDPOINTS`, the bearer's token (null for a
 * guest), and what goes with it. It resolves to the server's yes and raises everything else.
 *
 * A `post` or a form goes out once, since a lost reply must not make things happen twice. Mark it
 * `repeatable` when a second time does no harm.
 */
export const server = {
  get: async <T = unknown>(path: string, token: Token, query?: Query) =>
    accepted(await FetchClient.get<T>(withQuery(addressOf(path), query), bearer(token))),

  post: async <T = unknown>(path: string, token: Token, body: object = {}, options?: CallOptions) =>
    accepted(await FetchClient.post<T>(addressOf(path), body, bearer(token), options)),

  patch: async <T = unknown>(path: string, token: Token, body: object = {}) =>
    accepted(await FetchClient.patch<T>(addressOf(path), body, bearer(token))),

  delete: async <T = unknown>(path: string, token: Token, body?: object, options?: CallOptions) =>
    accepted(await FetchClient.delete<T>(addressOf(path), bearer(token), body, options)),

  form: async <T = unknown>(
    path: string,
    token: Token,
    form: FormData,
    { method = 'POST', timeLimitMs, ...options }: FormCall = {},
  ) =>
    accepted(
      await uploadFormData<T>(addressOf(path), method, form, bearer(token), timeLimitMs, options),
    ),
}
