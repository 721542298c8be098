import { settings } from '@/Core/settings'

const withoutEndSlash = (address: string) => address.replace(/\/$/, '')

export const BASE_URL = withoutEndSlash(settings.baseUrl)

/** The server for chats, activity and sockets; `BASE_URL` unless set. */
export const V2_BASE_URL = withoutEndSlash(settings.v2BaseUrl.trim()) || BASE_URL

/** The full URL for a path of the server. */
export const addressOf = (path: string): string =>
  (/^\/api\/v2\/(activity|chats)(\/|$)/.test(path) ? V2_BASE_URL : BASE_URL) + path

/** A full URL already: on the web, or of a local file, such as a picture being uploaded. */
const COMPLETE = /^(https?|file|content):\/\//

/** The full URL for a media path or URL; "" if there is none. */
export function resolveImageUrl(value: unknown): string {
  const text = typeof value === 'string' ? value.trim() : ''
  if (!text || COMPLETE.test(text)) return text
  return `${BASE_URL}${text.startsWith('/') ? '' : '/'}${text}`
}

/** Like `resolveImageUrl`, but `undefined` instead of "". */
export const pictureIn = (value: unknown): string | undefined => resolveImageUrl(value) || undefined
