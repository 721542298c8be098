import type { Call } from '../frame/call'
import type { SentFile } from '../frame/forms'
import { HttpError } from '../frame/httpError'
import { standardThumbnailUrl } from '../media/catalogue'
import { readPixelSize } from '../media/sizes'
import { notify } from '../notifications/notices'
import { peopleOf } from '../state/people'
import type { ServerState } from '../state/serverState'
import { settingsOf } from '../state/settings'
import { markUploadsUsed, readFinishedUploads } from '../uploads/uploads'
import { hasVideo, type Post, type PostMedia, postNoticeFields } from './post'
import { postsOf } from './posts'
import { Reactions } from './reactions'

const defaultVideoSize = { width: 1080, height: 1920 }
const defaultPhotoSize = { width: 1200, height: 900 }

/** Media ids are unique across all posts, as a reaction to a photo does not name its post. */
const newMediaId = (state: ServerState): number =>
  1 +
  postsOf(state)
    .all()
    .reduce((maxId, post) => Math.max(maxId, ...post.media.map(({ id }) => id)), 0)

/** The call's photos and videos: attached files, then finished uploads. Refuses other types. */
export function readMedia(call: Call): SentFile[] {
  const files = [...call.files('media'), ...readFinishedUploads(call)]
  if (files.some(({ mimeType }) => !/^(image|video)\//.test(mimeType)))
    throw new HttpError(400, 'Only photos and videos can be posted.')
  return files
}

/** Stores the files. Their uploads can't be used again, so check everything else before this. */
export function storeMedia(call: Call, files: SentFile[], captions: string[] = []): PostMedia[] {
  markUploadsUsed(call)
  const firstId = newMediaId(call.state)
  return files.map((file, index) => {
    const isVideo = file.mimeType.startsWith('video/')
    return {
      ...(readPixelSize(file.buffer) ?? (isVideo ? defaultVideoSize : defaultPhotoSize)),
      id: firstId + index,
      kind: isVideo ? 'VIDEO' : 'PHOTO',
      url: call.state.services.saveMedia(call.state, file),
      ...(isVideo && { thumbnailUrl: standardThumbnailUrl }),
      caption: captions[index] ?? '',
      reactions: new Reactions(),
    }
  })
}

/** Simulates the processing of new videos. Until they are ready, others cannot see the post. */
export function processVideos(state: ServerState, post: Post) {
  if (!hasVideo(post)) return
  const { videoSeconds, videoResult } = settingsOf(state)
  const author = peopleOf(state).get(post.author)
  const noticeFields = postNoticeFields(post)
  post.media_processing_status = 'PROCESSING'
  notify(state, author, { type: 'POST_UPLOAD_QUEUED', ...noticeFields })
  state.runLater(videoSeconds * 1000, () => {
    if (post.media_processing_status !== 'PROCESSING') return
    post.media_processing_status = videoResult
    if (videoResult === 'READY') notify(state, author, { type: 'POST_PUBLISHED', ...noticeFields })
  })
}
