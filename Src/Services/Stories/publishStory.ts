import { actingPerson, actorOf } from '@/Core/ActiveProfile/actor'
import { API_ENDPOINTS } from '@/Core/Network'
import { recordIn, textOf } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { expectSession, sessionNumber } from '@/Core/Session/sessionNumber'
import { Store } from '@/Core/Store/store'
import type { Id } from '@/Core/types'
import { appendFile } from '@/Platform/files/files'
import { formOf } from '@/Services/formOf'
import { server } from '@/Services/server'
import {
  compressMediaForUpload,
  deleteSmallerCopies,
} from '@/Services/Uploads/compressMediaForUpload'
import { mediaFile } from '@/Services/Uploads/mediaFile'
import { sendOnce } from '@/Services/Uploads/sendOnce'
import { pause } from '@/Services/Uploads/untilOnline'
import { uploadMediaItemsViaSessions } from '@/Services/Uploads/uploadMediaItemsViaSessions'
import { UploadError } from '@/Services/Uploads/uploadProblem'
import type {
  UploadJob,
  UploadMediaItem,
  UploadTaskContext,
} from '@/Services/Uploads/uploadTask.types'
import { findStoryGroup } from './findStoryGroup'
import { isActing, type StoryItem } from './story'
import { refreshStories } from './storyRows'
import { unfitStory } from './unfitStory'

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

const CREATE_LIMIT_MS = 120_000

/** The form fields that create a story, without its files. */
function storyFields(story: CreateStoryInput): Record<string, string | undefined> {
  const { type, text, colour, visibility, sound, pageId } = story
  const soundId = textOf(sound?.id)
  // Send the sound's length only for a text or photo: videos and Flicks have their own length.
  const followsSound = type === 'TEXT' || type === 'PHOTO'
  const soundMs = followsSound ? Math.round((sound?.durationSec ?? 0) * 1000) : 0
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
async function ownStories({ pageId }: CreateStoryInput): Promise<StoryItem[]> {
  const { ids } = actorOf(actingPerson(Store.getState().user.user))
  const viewer = pageId ? { isPage: true, ids: [String(pageId)] } : { isPage: false, ids }
  const own = await findStoryGroup(({ author }) => isActing(author, viewer))
  return own?.stories ?? []
}

async function createStory(
  story: CreateStoryInput,
  photos: readonly UploadMediaItem[],
  sessionIds: string[],
) {
  const session = sessionNumber()
  const form = formOf({
    ...storyFields(story),
    uploadSessionIds: sessionIds.length ? JSON.stringify(sessionIds) : undefined,
  })
  for (const [at, photo] of photos.entries()) {
    const { address, mimeType, name } = await mediaFile(photo)
    const field = at ? 'secondary_media' : 'media'
    appendFile(form, field, { uri: address, type: mimeType, name })
  }
  expectSession(session)
  const response = await server.form(API_ENDPOINTS.stories.create, form, {
    timeLimitMs: CREATE_LIMIT_MS,
  })
  const created = recordIn(response)
  return textOf(isRecord(created.story) ? created.story.id : created.id)
}

const SHORTEST_PAUSE_MS = 3000
const LONGEST_PAUSE_MS = 15_000
const MOST_LOOKS = 20

/**
 * Waits until the server has processed the video. Throws if it could not. Gives up after some
 * minutes, which is no failure: the story exists.
 */
async function waitForVideo(run: UploadTaskContext, story: CreateStoryInput, sentId: string) {
  for (let look = 1; look <= MOST_LOOKS; look++) {
    await pause(Math.min(look * SHORTEST_PAUSE_MS, LONGEST_PAUSE_MS), run.signal)
    if (run.signal.aborted) return
    const stories = await ownStories(story).catch(() => undefined)
    if (!stories) continue
    const published = stories.find(({ id }) => id === sentId)
    if (published?.isUnfit) {
      unfitStory.note(run, sentId)
      throw new UploadError('storyNotProcessed')
    }
    if (published?.kind !== 'pending') return
  }
}

export const publishStory: UploadJob = async (run) => {
  const story = run.input as CreateStoryInput
  const isVideo = story.type === 'VIDEO'
  await unfitStory.replace(run)
  const sessionIds = isVideo ? await uploadMediaItemsViaSessions(run) : []
  if (!isVideo && run.media.length) run.report({ status: 'processing', text: 'preparing' })
  const photos = isVideo
    ? []
    : await Promise.all(
        run.media.map((photo) => compressMediaForUpload(photo, { signal: run.signal })),
      )

  run.report(isVideo ? { status: 'processing', text: 'finishing' } : { text: 'starting' })
  const postId = await sendOnce(run, {
    send: () => createStory(story, photos, sessionIds),
    // `sendOnce` needs the newest first, but the server lists a person's stories oldest first.
    list: async () => (await ownStories(story)).map(({ id }) => id).reverse(),
    keyOf: (id) => id,
  }).finally(() => deleteSmallerCopies(photos, run.media))
  if (isVideo) await waitForVideo(run, story, postId)
  if (!run.signal.aborted) refreshStories()
  return { postId }
}
