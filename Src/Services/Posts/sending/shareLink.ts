import { settings } from '@/Core/settings'
import type { FeedItem } from '@/Services/Posts/reading/records'

/** Opens the post in the app, or on the web for those who do not have it. */
export const postShareLink = (id: FeedItem['id'], template = 'default'): string =>
  `${settings.webDomain}/post/${encodeURIComponent(id)}?template=${encodeURIComponent(template)}`
