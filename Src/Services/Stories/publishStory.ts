import { createActor, readPersonFields } from '@/Core/ActiveProfile/actor'
import { API_ENDPOINTS } from '@/Core/Network'
import { recordOrEmpty, textOrEmpty } from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import { sessionNumber, throwIfSessionEnded } from '@/Core/Session/sessionNumber'
import { Store } from '@/Core/Store/store'
import type { Id } from '@/Core/types'
import { appendFile } from '@/Platform/files/files'
import { buildFormData } from '@/Services/buildFormData'
import { server } from '@/Services/server'
import {
  compressMediaForUpload,
  deleteSmallerCopies,
} from '@/Services/Uploads/compressMediaForUpload'
import { toUploadSource } from '@/Services/Uploads/mediaFile'
import { sendOnce } from '@/Services/Uploads/sendOnce'
import { sleep } from '@/Services/Uploads/untilOnline'
import { uploadMediaItemsViaSessions } from '@/Services/Uploads/uploadMediaItemsViaSessions'
import { UploadError } from '@/Services/Uploads/uploadProblem'
import type {
  UploadJob,
  UploadMediaItem,
  UploadTaskContext,
} from '@/Services/Uploads/uploadTask.types'
import { failedStories } from './failedStories'
import { findStoryGroup } from './findStoryGroup'
import { isByViewer, type StoryItem } from './story'
import { refreshStories } from './storyRows'

export interface StorySound {
  id?: Id
  /** The URL of the sound. */
  audio: string
  durationSec: number
}

/**
 * A story without its files. The upload task has them in `media`: none for a text, one photo or
 * video, or a Flick's two photos, back camera first.
 */
export interface CreateStoryInput {
  type: 'TEXT' | 'PHOTO' | 'VIDEO' | 'FLICK_THE_MOMENT'
  text?: string
  colour?: string
  visibility: 'PUBLIC' | 'FRIENDS'
  sound?: StorySound
  pageId?: Id
}

const CREATE_TIMEOUT_MS = 120_000

/** The form fields that create a story, without its files. */
function storyFields(story: CreateStoryInput): Record<string, string | undefined> {
  const { type, text, colour, visibility, sound, pageId } = story
  const soundId = textOrEmpty(sound?.id)
  // Send the sound's length only for a text or photo: videos and Flicks have their own length.
  const usesSoundLength = type === 'TEXT' || type === 'PHOTO'
  const soundMs = usesSoundLength ? Math.round((sound?.durationSec ?? 0) * 1000) : 0
  return {
    type,
    privacy: visibility === 'PUBLIC' ? 'PUBLIC' : 'FRIENDS_ONLY',
    musicId: soundId || undefined,
    music_url: soundId ? undefined : sound?.audio.trim() || undefined,
    duration: soundMs > 0 ? String(soundMs) : undefined,
    ...(type === 'TEXT' && { content: text?.trim(), background_color: colour }),
    pageId: pageId ? String(pageId) : undefined,
  }
}

/** The current stories of the person or page that publishes this one. */
async function fetchOwnStories({ pageId }: CreateStoryInput): Promise<StoryItem[]> {
  const { ids } = createActor(readPersonFields(Store.getState().user.user))
  const viewer = pageId ? { isPage: true, ids: [String(pageId)] } : { isPage: false, ids }
  const ownGroup = await findStoryGroup(({ author }) => isByViewer(author, viewer))
  return ownGroup?.stories ?? []
}

async function createStory(
  story: CreateStoryInput,
  photos: readonly UploadMediaItem[],
  sessionIds: string[],
) {
  const session = sessionNumber()
  const form = buildFormData({
    ...storyFields(story),
    uploadSessionIds: sessionIds.length ? JSON.stringify(sessionIds) : undefined,
  })
  for (const [index, photo] of photos.entries()) {
    const { address, mimeType, name } = await toUploadSource(photo)
    const field = index ? 'secondary_media' : 'media'
    appendFile(form, field, { uri: address, type: mimeType, name })
  }
  throwIfSessionEnded(session)
  const response = await server.form(API_ENDPOINTS.stories.create, form, {
    timeLimitMs: CREATE_TIMEOUT_MS,
  })
  const created = recordOrEmpty(response)
  return textOrEmpty(isRecord(created.story) ? created.story.id : created.id)
}

const POLL_INTERVAL_MS = 3000
const MAX_POLL_INTERVAL_MS = 15_000
const MAX_POLLS = 20

/**
 * Waits until the server has processed the video. Throws if it could not. Gives up after some
 * minutes, which is no failure: the story exists.
 */
async function waitForVideo(task: UploadTaskContext, story: CreateStoryInput, storyId: string) {
  for (let poll = 1; poll <= MAX_POLLS; poll++) {
    await sleep(Math.min(poll * POLL_INTERVAL_MS, MAX_POLL_INTERVAL_MS), task.signal)
    if (task.signal.aborted) return
    const stories = await fetchOwnStories(story).catch(() => undefined)
    if (!stories) continue
    const published = stories.find(({ id }) => id === storyId)
    if (published?.hasFailed) {
      failedStories.remember(task, storyId)
      throw new UploadError('storyNotProcessed')
    }
    if (published?.kind !== 'pending') return
  }
}

export const publishStory: UploadJob = async (task) => {
  const story = task.input as CreateStoryInput
  const isVideo = story.type === 'VIDEO'
  await failedStories.deleteBeforeRetry(task)
  const sessionIds = isVideo ? await uploadMediaItemsViaSessions(task) : []
  if (!isVideo && task.media.length) task.report({ status: 'processing', text: 'preparing' })
  const photos = isVideo
    ? []
    : await Promise.all(
        task.media.map((photo) => compressMediaForUpload(photo, { signal: task.signal })),
      )

  task.report(isVideo ? { status: 'processing', text: 'finishing' } : { text: 'starting' })
  const postId = await sendOnce(task, {
    send: () => createStory(story, photos, sessionIds),
    // `sendOnce` needs the newest first, but the server lists a person's stories oldest first.
    list: async () => (await fetchOwnStories(story)).map(({ id }) => id).reverse(),
    keyOf: (id) => id,
    lookalikeKey: `story ${story.pageId}`,
  }).finally(() => deleteSmallerCopies(photos, task.media))
  if (isVideo) await waitForVideo(task, story, postId)
  if (!task.signal.aborted) refreshStories()
  return { postId }
}
