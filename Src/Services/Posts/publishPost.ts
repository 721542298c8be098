import { uploadMedia } from '@/Services/Uploads/uploadMedia'
import type { UploadJob } from '@/Services/Uploads/uploadTask.types'
import { createPost } from './createPost'
import { getFeedItemStableKey } from './mapPost'
import { waitForMedia } from './mediaReady'
import { type NewPost, newPostFields } from './newPost'
import { addRecentPost } from './recentPosts'

/** The work of the composer's uploads. */
export const publishPost: UploadJob = async (run) => {
  const { media } = run
  const sent = media.length ? { media, sessionIds: await uploadMedia(run) } : undefined
  const created = await createPost(run, { fields: newPostFields(run.input as NewPost), sent })
  const post = sent ? await waitForMedia(run, created) : created
  if (!run.signal.aborted) addRecentPost(post)
  return { postId: getFeedItemStableKey(post) }
}
