import { settings } from '@/Core/settings'

const withoutTrailingSlash = (url: string) => url.replace(/\/$/, '')

export const BASE_URL = withoutTrailingSlash(settings.baseUrl)

/** The server for chats, activity and sockets; `BASE_URL` unless set. */
export const V2_BASE_URL = withoutTrailingSlash(settings.v2BaseUrl.trim()) || BASE_URL

/** The full URL for a path of the server. */
export const serverUrl = (path: string): string =>
  (/^\/api\/v2\/(activity|chats)(\/|$)/.test(path) ? V2_BASE_URL : BASE_URL) + path

/** A full URL already: on the web, or of a local file, such as a picture being uploaded. */
const ABSOLUTE_URL = /^(https?|file|content):\/\//

/** The full URL for a media path or URL; "" if there is none. */
export function resolveImageUrl(value: unknown): string {
  const text = typeof value === 'string' ? value.trim() : ''
  if (!text || ABSOLUTE_URL.test(text)) return text
  return `${BASE_URL}${text.startsWith('/') ? '' : '/'}${text}`
}

/** Like `resolveImageUrl`, but `undefined` instead of "". */
export const parseImageUrl = (value: unknown): string | undefined =>
  resolveImageUrl(value) || undefined
