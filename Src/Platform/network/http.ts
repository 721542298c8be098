import type { FileSlice, HttpReply, HttpRequest } from './http.types'
import { maySetHeader, prepareBody } from './httpBody'

export type { FileSlice, HttpReply, HttpRequest } from './http.types'

/** unsent: an invalid URL, header or file, so a retry cannot help. */
type TransportErrorKind = 'unsent' | 'no-reply' | 'timeout' | 'aborted'

const NO_REPLY = 'Network request failed'

export class TransportError extends Error {
  override name = 'TransportError'

  constructor(
    readonly kind: TransportErrorKind = 'no-reply',
    message: string = NO_REPLY,
  ) {
    super(message)
  }
}

const JSON_LIMIT_MS = 30_000
const UPLOAD_LIMIT_MS = 60_000

export async function send(request: HttpRequest): Promise<HttpReply> {
  const { body, signal } = request
  const headers = checkedHeaders(request)
  if (!/^https?:\/\/[^\s/]/i.test(request.address)) {
    throw new TransportError('unsent', `This is no web address: ${request.address}`)
  }
  if (signal?.aborted) throw aborted()
  const prepared = await prepareBody(body).catch((error: unknown) => {
    throw new TransportError('unsent', error instanceof Error ? error.message : String(error))
  })
  try {
    return await exchange(request, headers, prepared.body)
  } finally {
    prepared.drop?.()
  }
}

function exchange(
  request: HttpRequest,
  headers: Record<string, string>,
  body: XMLHttpRequestBodyInit | null,
): Promise<HttpReply> {
  const { signal, onUploadProgress } = request
  return new Promise((resolve, reject) => {
    if (signal?.aborted) return reject(aborted())
    const xhr = new XMLHttpRequest()
    const onAbort = () => {
      reject(aborted())
      xhr.abort()
    }
    const ended = () => signal?.removeEventListener('abort', onAbort)
    // No `onprogress` or `onreadystatechange`: React Native would deliver the reply in pieces.
    xhr.onload = () => {
      ended()
      resolve({
        status: xhr.status,
        text: xhr.responseText,
        address: xhr.responseURL || request.address,
        // Not `getResponseHeader`: browsers log an error if another origin hides the header.
        date: /^date: *(.+)$/im.exec(xhr.getAllResponseHeaders() ?? '')?.[1]?.trim(),
      })
    }
    const startedAt = Date.now()
    xhr.onerror = () => {
      ended()
      // React Native may report a timeout like any other error, so compare the time.
      const isLate = xhr.timeout > 0 && Date.now() - startedAt >= xhr.timeout
      reject(new TransportError(isLate ? 'timeout' : 'no-reply'))
    }
    xhr.ontimeout = () => {
      ended()
      reject(new TransportError('timeout'))
    }
    if (onUploadProgress) {
      xhr.upload.onprogress = ({ loaded, total }) => {
        if (total > 0) onUploadProgress(loaded, total)
      }
    }
    signal?.addEventListener('abort', onAbort)
    try {
      xhr.open(request.method, request.address)
      xhr.timeout = request.timeoutMs ?? (isText(request.body) ? JSON_LIMIT_MS : UPLOAD_LIMIT_MS)
      for (const [name, value] of Object.entries(headers)) xhr.setRequestHeader(name, value)
      xhr.send(body)
    } catch (error) {
      ended()
      reject(new TransportError('unsent', error instanceof Error ? error.message : String(error)))
    }
  })
}

function checkedHeaders({ headers = {}, body }: HttpRequest): Record<string, string> {
  const kept: Record<string, string> = {}
  let typed = false
  for (const [name, value] of Object.entries(headers)) {
    if (/[^\t\x20-\x7e]/.test(value)) {
      throw new TransportError('unsent', `The header ${name} is not plain ASCII.`)
    }
    if (name.toLowerCase() === 'content-type') typed = true
    if (maySetHeader(name)) kept[name] = value
  }
  // React Native refuses to send a text or file without a Content-Type.
  if (!typed && typeof body === 'string') kept['Content-Type'] = 'application/json'
  if (!typed && isSlice(body)) kept['Content-Type'] = 'application/octet-stream'
  return kept
}

function isText(body: HttpRequest['body']): boolean {
  return body === undefined || typeof body === 'string'
}

function isSlice(body: HttpRequest['body']): body is FileSlice {
  return typeof body === 'object' && 'offset' in body
}

function aborted(): TransportError {
  return new TransportError('aborted', 'The request was cancelled.')
}
