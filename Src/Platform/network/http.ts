import type { FileSlice, HttpRequest, HttpResponse } from './http.types'
import { maySetHeader, prepareBody } from './httpBody'

export type { FileSlice, HttpRequest, HttpResponse } from './http.types'

/** unsent: an invalid URL, header or file, so a retry cannot help. */
type TransportErrorKind = 'unsent' | 'no-reply' | 'timeout' | 'aborted'

const NO_RESPONSE = 'Network request failed'

export class TransportError extends Error {
  override name = 'TransportError'

  constructor(
    readonly kind: TransportErrorKind = 'no-reply',
    message: string = NO_RESPONSE,
  ) {
    super(message)
  }
}

const JSON_TIMEOUT_MS = 30_000
const UPLOAD_TIMEOUT_MS = 60_000

export async function send(request: HttpRequest): Promise<HttpResponse> {
  const { body, signal } = request
  const headers = prepareHeaders(request)
  if (!/^https?:\/\/[^\s/]/i.test(request.url)) {
    throw new TransportError('unsent', `This is no web address: ${request.url}`)
  }
  if (signal?.aborted) throw abortError()
  const prepared = await prepareBody(body).catch((error: unknown) => {
    throw new TransportError('unsent', error instanceof Error ? error.message : String(error))
  })
  try {
    return await sendPrepared(request, headers, prepared.body)
  } finally {
    prepared.cleanUp?.()
  }
}

function sendPrepared(
  request: HttpRequest,
  headers: Record<string, string>,
  body: XMLHttpRequestBodyInit | null,
): Promise<HttpResponse> {
  const { signal, onUploadProgress } = request
  return new Promise((resolve, reject) => {
    if (signal?.aborted) return reject(abortError())
    const xhr = new XMLHttpRequest()
    const onAbort = () => {
      reject(abortError())
      xhr.abort()
    }
    const stopListening = () => signal?.removeEventListener('abort', onAbort)
    // No `onprogress` or `onreadystatechange`: React Native would deliver the reply in pieces.
    xhr.onload = () => {
      stopListening()
      resolve({
        status: xhr.status,
        text: xhr.responseText,
        url: xhr.responseURL || request.url,
        // Not `getResponseHeader`: browsers log an error if another origin hides the header.
        date: /^date: *(.+)$/im.exec(xhr.getAllResponseHeaders() ?? '')?.[1]?.trim(),
      })
    }
    const startedAt = Date.now()
    xhr.onerror = () => {
      stopListening()
      // React Native may report a timeout like any other error, so compare the time.
      const isTimeout = xhr.timeout > 0 && Date.now() - startedAt >= xhr.timeout
      reject(new TransportError(isTimeout ? 'timeout' : 'no-reply'))
    }
    xhr.ontimeout = () => {
      stopListening()
      reject(new TransportError('timeout'))
    }
    if (onUploadProgress) {
      xhr.upload.onprogress = ({ loaded, total }) => {
        if (total > 0) onUploadProgress(loaded, total)
      }
    }
    signal?.addEventListener('abort', onAbort)
    try {
      xhr.open(request.method, request.url)
      xhr.timeout =
        request.timeoutMs ?? (isText(request.body) ? JSON_TIMEOUT_MS : UPLOAD_TIMEOUT_MS)
      for (const [name, value] of Object.entries(headers)) xhr.setRequestHeader(name, value)
      xhr.send(body)
    } catch (error) {
      stopListening()
      reject(new TransportError('unsent', error instanceof Error ? error.message : String(error)))
    }
  })
}

function prepareHeaders({ headers = {}, body }: HttpRequest): Record<string, string> {
  const allowed: Record<string, string> = {}
  let hasContentType = false
  for (const [name, value] of Object.entries(headers)) {
    if (/[^\t\x20-\x7e]/.test(value)) {
      throw new TransportError('unsent', `The header ${name} is not plain ASCII.`)
    }
    if (name.toLowerCase() === 'content-type') hasContentType = true
    if (maySetHeader(name)) allowed[name] = value
  }
  // React Native refuses to send a text or file without a Content-Type.
  if (!hasContentType && typeof body === 'string') allowed['Content-Type'] = 'application/json'
  if (!hasContentType && isSlice(body)) allowed['Content-Type'] = 'application/octet-stream'
  return allowed
}

function isText(body: HttpRequest['body']): boolean {
  return body === undefined || typeof body === 'string'
}

function isSlice(body: HttpRequest['body']): body is FileSlice {
  return typeof body === 'object' && 'offset' in body
}

function abortError(): TransportError {
  return new TransportError('aborted', 'The request was cancelled.')
}
