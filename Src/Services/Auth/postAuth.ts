import {
  type ApiResponse,
  BASE_URL,
  displayableText,
  getDeviceIdentityHeaders,
  normalizeTransportErrorMessage,
  RequestError,
} from '@/Core/Network'
import {
  handleResponse,
  isSuccess,
  type ParsedResponse,
  responseError,
} from '@/Core/Network/response'
import { send } from '@/Platform/network/http'

const TIMEOUT_MS = 30_000

/**
 * Sends a request without a token, and without retries. The body may hold a password, so it is
 * never logged or put into an error. `sendsDeviceIdentity`: sends headers that identify this phone.
 */
async function sendRequest(
  path: string,
  body: object,
  { sendsDeviceIdentity = true } = {},
): Promise<ParsedResponse> {
  const url = BASE_URL + path
  const headers = sendsDeviceIdentity ? await getDeviceIdentityHeaders() : {}
  const httpResponse = await send({
    method: 'POST',
    url,
    headers: { 'Content-Type': 'application/json', ...headers },
    body: JSON.stringify(body),
    timeoutMs: TIMEOUT_MS,
  }).catch((error) => {
    throw new RequestError(normalizeTransportErrorMessage(error))
  })
  const response = await handleResponse(httpResponse, url)
  if (!isSuccess(response)) throw responseError(response)
  return response
}

export const postAuth = async (path: string, body: object): Promise<ApiResponse> =>
  (await sendRequest(path, body)).body

/**
 * For requests that return no data: throws unless the server accepts, with one of the
 * `successStatuses`. The error's message may be empty.
 */
export async function requestAuth(
  path: string,
  body: object,
  { successStatuses, ...options }: { successStatuses: number[]; sendsDeviceIdentity?: boolean },
): Promise<void> {
  const { status, body: response } = await sendRequest(path, body, options)
  if (!successStatuses.includes(status) || response.success === false)
    throw refusalError(response, status)
}

/** The error for a refusal that came with a success status. */
export const refusalError = ({ message }: { message?: unknown }, status = 200): RequestError =>
  new RequestError(displayableText(message), status)
