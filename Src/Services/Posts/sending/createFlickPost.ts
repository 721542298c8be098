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

export const createFlickPost: UploadJob = async (run) => {
  const { text = '', visibility, contestId, pageId } = run.input as NewFlick
  run.report({ status: 'processing', text: 'preparing' })
  const photos = await Promise.all(
    run.media.map((photo) => compressMediaForUpload(photo, { signal: run.signal })),
  )
  const post = await sendPost(run, {
    fields: () => ({
      content: text,
      type: 'FLICK_THE_MOMENT',
      visibility: pageId === undefined ? visibility : 'PUBLIC',
      pageId: pageId?.toString(),
      contestId: contestId?.toString(),
    }),
    files: photos.map((photo, index) => ({ ...photo, name: index ? 'front.jpg' : 'back.jpg' })),
  }).finally(() => deleteSmallerCopies(photos, run.media))
  if (!run.signal.aborted) await addRecentPost(post)
  return { postId: getFeedItemStableKey(post) }
}
