import { resolveImageUrl } from '@/Core/Network'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { isDrawn } from './covers'
import type { ProfileRecord } from './profile'
import { extractPhotoUrlsFromPosts } from './profilePosts'

/** The photos of a profile, without duplicates: picture, covers, then those of the loaded posts. */
export function photosOf(
  { image, covers }: Pick<ProfileRecord, 'image' | 'covers'>,
  posts: readonly FeedItem[],
): string[] {
  const own = [image, ...covers.filter((entry) => !isDrawn(entry))].map(resolveImageUrl)
  return [...new Set([...own.filter(Boolean), ...extractPhotoUrlsFromPosts(posts)])]
}
