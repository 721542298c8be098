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
  /** The bearer's token where it is not that of the present session; null: goes out as a guest. */
  token?: string | null
}

interface FormCall extends FormOptions, Caller {
  method?: 'POST' | 'PATCH' | 'PUT'
  timeLimitMs?: number
}

/** The header that says who calls; nothing for a guest. */
const bearer = ({ token = currentToken() }: Caller = {}): Record<string, string> =>
  token ? { Authorization: `Bearer ${token}` } : {}

/** Adds the values to an address. Those that are missing or empty are left out; 0 is sent. */
function withQuery(address: string, values: Query = {}): string {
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
 * The way of every call: a path of `API_ENDPOINTS` and what goes with it. It goes out as whoever is
 * signed in at that moment, never as the next person, and resolves to what the reply holds, whatever
 * that is: readers make a record of it. Everything but the server's yes is raised.
 *
 * A `post` or a form goes out once, since a lost reply must not make things happen twice. Mark it
 * `repeatable` when a second time does no harm.
 */
export const server = callsThatGive(contentOf)

/** The same calls for the few that need what stands beside: they resolve to the whole reply. */
export const serverReply = callsThatGive((reply) => reply)
