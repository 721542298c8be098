import { addRecentPost } from '@/Services/Posts/lists/recentPosts'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import { uploadMediaItemsViaSessions } from '@/Services/Uploads/uploadMediaItemsViaSessions'
import type { UploadJob } from '@/Services/Uploads/uploadTask.types'
import { failedPosts } from './failedPosts'
import { type CreatePostPayload, newPostFields } from './newPost'
import { sendPost } from './sendPost'
import { waitForPostMediaReady } from './waitForPostMediaReady'

/** The upload job for posts written in the composer. */
export const createPost: UploadJob = async (task) => {
  const { media } = task
  await failedPosts.deleteBeforeRetry(task)
  const uploaded = media.length
    ? { media, sessionIds: await uploadMediaItemsViaSessions(task) }
    : undefined
  const created = await sendPost(task, {
    fields: () => newPostFields(task.input as CreatePostPayload),
    uploaded,
  })
  const post = uploaded ? await waitForPostMediaReady(task, created) : created
  if (!task.signal.aborted) await addRecentPost(post)
  return { postId: getFeedItemStableKey(post) }
}
