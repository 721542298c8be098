import type { IncomingHttpHeaders } from 'node:http'

const ownFilePath = /^\/(media|landing|uploads)\/\S+$/

export const originOf = (headers: IncomingHttpHeaders) => `http://${headers.host ?? 'localhost'}`

/**
 * Serialises what is sent to the app. URLs of this server's files are stored as paths ("/media/…"):
 * they get the origin under which the client has reached the server.
 */
export const toJsonWithFullUrls = (data: unknown, origin: string): string =>
  JSON.stringify(data, (_name, value) =>
    typeof value === 'string' && ownFilePath.test(value) ? origin + value : value,
  )

/** Strips the origin from URLs of this server's files, recognised by path. Keeps other URLs. */
export function toStoredUrl(url: string): string {
  if (!URL.canParse(url)) return url
  const { pathname, protocol } = new URL(url)
  return /^https?:$/.test(protocol) && ownFilePath.test(pathname) ? pathname : url
}
