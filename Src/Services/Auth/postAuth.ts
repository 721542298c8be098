import {
  type ApiResponse,
  BASE_URL,
  fitText,
  getDeviceIdentityHeaders,
  normalizeTransportErrorMessage,
  RequestError,
} from '@/Core/Network'
import { failureOf, handleResponse, isSuccess, type ReadReply } from '@/Core/Network/reply'
import { send } from '@/Platform/network/http'

const TIME_LIMIT_MS = 30_000

/**
 * Sends a request without a token, and without retries. The body may hold a password, so it is
 * never logged or put into an error.
 */
async function exchange(
  path: string,
  body: object,
  { namesDevice = true } = {},
): Promise<ReadReply> {
  const address = BASE_URL + path
  const headers = namesDevice ? await getDeviceIdentityHeaders() : {}
  const reply = await send({
    method: 'POST',
    address,
    headers: { 'Content-Type': 'application/json', ...headers },
    body: JSON.stringify(body),
    timeoutMs: TIME_LIMIT_MS,
  }).catch((failure) => {
    throw new RequestError(normalizeTransportErrorMessage(failure))
  })
  const read = await handleResponse(reply, address)
  if (!isSuccess(read)) throw failureOf(read)
  return read
}

export const postAuth = async (path: string, body: object): Promise<ApiResponse> =>
  (await exchange(path, body)).body

/**
 * For requests that return no data: throws unless the server accepts, with one of the statuses in
 * `yes`. The error's message may be empty.
 */
export async function askAuth(
  path: string,
  body: object,
  { yes, ...options }: { yes: number[]; namesDevice?: boolean },
): Promise<void> {
  const { status, body: reply } = await exchange(path, body, options)
  if (!yes.includes(status) || reply.success === false) throw refusalOf(reply, status)
}

/** The error for a refusal that came with a success status. */
export const refusalOf = ({ message }: { message?: unknown }, status = 200): RequestError =>
  new RequestError(fitText(message), status)
