import { resolveImageUrl } from '@/Core/Network'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { isTextCover } from './covers'
import type { ProfileRecord } from './profile'
import { extractPhotoUrlsFromPosts } from './profilePosts'

/** The photos of a profile, without duplicates: picture, covers, then those of the loaded posts. */
export function collectPhotos(
  { image, covers }: Pick<ProfileRecord, 'image' | 'covers'>,
  posts: readonly FeedItem[],
): string[] {
  const profilePhotos = [image, ...covers.filter((entry) => !isTextCover(entry))].map(
    resolveImageUrl,
  )
  return [...new Set([...profilePhotos.filter(Boolean), ...extractPhotoUrlsFromPosts(posts)])]
}
