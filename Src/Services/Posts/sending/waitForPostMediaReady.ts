import { isRecord } from '@/Core/records'
import { fetchSentPost } from '@/Services/Posts/lists/fetchPosts'
import { mapBackendPostToFeedItem } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { hasUnfitMedia } from '@/Services/Uploads/unfitMedia'
import { UploadError } from '@/Services/Uploads/uploadProblem'
import type { UploadTaskContext } from '@/Services/Uploads/uploadTask.types'
import { unfitPost } from './unfitPost'

const PAUSE_MS = 3000
const MOST_LOOKS = 80

const isShown = ({ feelsData, images, media }: FeedItem) =>
  Boolean(feelsData?.videoUrl || feelsData?.videoThumbnail || images?.length) ||
  Boolean(media?.some(({ media_url, thumbnail_url }) => media_url || thumbnail_url))

/**
 * Waits until a new post has media to show. Throws if the server could not process them. Gives up
 * after some minutes, which is no failure: the post exists.
 */
export async function waitForPostMediaReady(
  run: UploadTaskContext,
  post: FeedItem,
): Promise<FeedItem> {
  let latest = post
  for (let look = 0; look < MOST_LOOKS && !isShown(latest); look++) {
    run.report({ status: 'processing', text: 'finishing' })
    await new Promise((resolve) => setTimeout(resolve, PAUSE_MS))
    if (run.signal.aborted) return latest
    const fresh = await fetchSentPost(post.post_id ?? post.id).catch(() => null)
    if (!isRecord(fresh)) continue
    if (hasUnfitMedia(fresh)) {
      unfitPost.note(run, post.post_id ?? post.id)
      throw new UploadError('notProcessed')
    }
    latest = mapBackendPostToFeedItem(fresh) ?? latest
  }
  return latest
}
