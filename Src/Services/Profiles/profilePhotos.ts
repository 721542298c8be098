import { resolveImageUrl } from '@/Core/Network'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { isDrawn } from './covers'
import type { ProfileRecord } from './profile'
import { extractPhotoUrlsFromPosts } from './profilePosts'

/** All photos that a profile shows so far, each once: the face, the covers, then the posts. */
export function photosOf(
  { image, covers }: Pick<ProfileRecord, 'image' | 'covers'>,
  posts: readonly FeedItem[],
): string[] {
  const own = [image, ...covers.filter((entry) => !isDrawn(entry))].map(resolveImageUrl)
  return [...new Set([...own.filter(Boolean), ...extractPhotoUrlsFromPosts(posts)])]
}
