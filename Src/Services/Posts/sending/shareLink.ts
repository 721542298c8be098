import { settings } from '@/Core/settings'
import type { FeedItem } from '@/Services/Posts/reading/records'

/** A link that opens the post in the app, or on the web if the app is not installed. */
export const postShareLink = (id: FeedItem['id'], template = 'default'): string =>
  `${settings.webDomain}/post/${encodeURIComponent(id)}?template=${encodeURIComponent(template)}`
