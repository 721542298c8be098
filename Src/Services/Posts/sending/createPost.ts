import { addRecentPost } from '@/Services/Posts/lists/recentPosts'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import { uploadMediaItemsViaSessions } from '@/Services/Uploads/uploadMediaItemsViaSessions'
import type { UploadJob } from '@/Services/Uploads/uploadTask.types'
import { type CreatePostPayload, newPostFields } from './newPost'
import { sendPost } from './sendPost'
import { unfitPost } from './unfitPost'
import { waitForPostMediaReady } from './waitForPostMediaReady'

/** The upload job for posts written in the composer. */
export const createPost: UploadJob = async (run) => {
  const { media } = run
  await unfitPost.replace(run)
  const uploaded = media.length
    ? { media, sessionIds: await uploadMediaItemsViaSessions(run) }
    : undefined
  const created = await sendPost(run, {
    fields: () => newPostFields(run.input as CreatePostPayload),
    uploaded,
  })
  const post = uploaded ? await waitForPostMediaReady(run, created) : created
  if (!run.signal.aborted) await addRecentPost(post)
  return { postId: getFeedItemStableKey(post) }
}
