import {
  type ApiResponse,
  BASE_URL,
  getDeviceIdentityHeaders,
  normalizeTransportErrorMessage,
  RequestError,
} from '@/Core/Network'
import { failureOf, isSuccess, readReply } from '@/Core/Network/reply'
import { send } from '@/Platform/http'

const TIME_LIMIT_MS = 30_000

/**
 * Sends one request of a person who is not signed in: once, without a token. Its body may hold a
 * password, so neither this function nor its failures ever repeat it.
 */
export async function postAuth(
  path: string,
  body: object,
  { namesDevice = true } = {},
): Promise<ApiResponse> {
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
  const read = readReply(reply, address)
  if (!isSuccess(read)) throw failureOf(read)
  return read.body
}
