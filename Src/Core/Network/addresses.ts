import { settings } from '@/Core/settings'

const withoutEndSlash = (address: string) => address.replace(/\/$/, '')

export const BASE_URL = withoutEndSlash(settings.baseUrl)

/** Chats, activity and sockets go here; the same host unless set. */
export const V2_BASE_URL = withoutEndSlash(settings.v2BaseUrl.trim()) || BASE_URL

/** The whole address of a path of the server's. */
export const addressOf = (path: string): string =>
  (/^\/api\/v2\/(activity|chats)(\/|$)/.test(path) ? V2_BASE_URL : BASE_URL) + path

/** What has an address of its own: on the web, or a file of this phone that is still on its way there. */
const COMPLETE = /^(https?|file|content):\/\//

/** Full address of a media path or address as the server gives it; "" for anything else. */
export function resolveImageUrl(value: unknown): string {
  const text = typeof value === 'string' ? value.trim() : ''
  if (!text || COMPLETE.test(text)) return text
  return `${BASE_URL}${text.startsWith('/') ? '' : '/'}${text}`
}

/** The same for a record, which leaves out a picture that there is not. */
export const pictureIn = (value: unknown): string | undefined => resolveImageUrl(value) || undefined
