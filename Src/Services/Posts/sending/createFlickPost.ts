import type { Id } from '@/Core/types'
import { addRecentPost } from '@/Services/Posts/lists/recentPosts'
import { getFeedItemStableKey } from '@/Services/Posts/reading/mapPost'
import {
  compressMediaForUpload,
  deleteSmallerCopies,
} from '@/Services/Uploads/compressMediaForUpload'
import type { UploadJob } from '@/Services/Uploads/uploadTask.types'
import type { Visibility } from './newPost'
import { sendPost } from './sendPost'

/** A Flick without its photos: the upload task has them in `media`, back camera first. */
export interface NewFlick {
  text?: string
  visibility: Visibility
  contestId?: Id
  /** The page that publishes the Flick. Posts by pages are always public. */
  pageId?: Id
}

export const createFlickPost: UploadJob = async (task) => {
  const { text = '', visibility, contestId, pageId } = task.input as NewFlick
  task.report({ status: 'processing', text: 'preparing' })
  const photos = await Promise.all(
    task.media.map((photo) => compressMediaForUpload(photo, { signal: task.signal })),
  )
  const post = await sendPost(task, {
    fields: () => ({
      content: text,
      type: 'FLICK_THE_MOMENT',
      visibility: pageId === undefined ? visibility : 'PUBLIC',
      pageId: pageId?.toString(),
      contestId: contestId?.toString(),
    }),
    files: photos.map((photo, index) => ({ ...photo, name: index ? 'front.jpg' : 'back.jpg' })),
  }).finally(() => deleteSmallerCopies(photos, task.media))
  if (!task.signal.aborted) await addRecentPost(post)
  return { postId: getFeedItemStableKey(post) }
}
