import { isRecord } from '@/Core/records'
import { fetchRawPost } from '@/Services/Posts/lists/fetchPosts'
import { mapBackendPostToFeedItem } from '@/Services/Posts/reading/mapPost'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { hasFailedMedia } from '@/Services/Uploads/hasFailedMedia'
import { UploadError } from '@/Services/Uploads/uploadProblem'
import type { UploadTaskContext } from '@/Services/Uploads/uploadTask.types'
import { failedPosts } from './failedPosts'

const POLL_INTERVAL_MS = 3000
const MAX_POLLS = 80

const hasMedia = ({ feelsData, images, media }: FeedItem) =>
  Boolean(feelsData?.videoUrl || feelsData?.videoThumbnail || images?.length) ||
  Boolean(media?.some(({ media_url, thumbnail_url }) => media_url || thumbnail_url))

/**
 * Waits until a new post has media to show. Throws if the server could not process them. Gives up
 * after some minutes, which is no failure: the post exists.
 */
export async function waitForPostMediaReady(
  task: UploadTaskContext,
  post: FeedItem,
): Promise<FeedItem> {
  let latest = post
  for (let poll = 0; poll < MAX_POLLS && !hasMedia(latest); poll++) {
    task.report({ status: 'processing', text: 'finishing' })
    await new Promise((resolve) => setTimeout(resolve, POLL_INTERVAL_MS))
    if (task.signal.aborted) return latest
    const response = await fetchRawPost(post.post_id ?? post.id).catch(() => null)
    if (!isRecord(response)) continue
    if (hasFailedMedia(response)) {
      failedPosts.remember(task, post.post_id ?? post.id)
      throw new UploadError('notProcessed')
    }
    latest = mapBackendPostToFeedItem(response) ?? latest
  }
  return latest
}
