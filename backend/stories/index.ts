/*
 * Serves the routes for stories: listing, creating, viewing, reacting and deleting, plus the lists
 * of viewers and reactions for the author. Routes with an id in the path first check that the
 * person may see the story, and some then check that it is their own. Views and reactions are kept
 * in maps on the story itself, keyed by person id. Creating a story also starts timers through
 * `state.runLater`, which finish a video and let a sample person respond, so a reset cancels them
 * with the rest of the data.
 */
import { soundsOf } from '../dodar/sounds'
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import type { SentFile } from '../frame/forms'
import { HttpError } from '../frame/httpError'
import { toStoredUrl } from '../frame/urls'
import { standardThumbnailUrl } from '../media/catalogue'
import { notify } from '../notifications/notices'
import { reactionKinds } from '../posts/reactions'
import { readActingPage } from '../state/pages'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import type { ServerState } from '../state/serverState'
import { settingsOf } from '../state/settings'
import { markUploadsUsed, readFinishedUploads } from '../uploads/uploads'
import { serializeInteractions, serializeStory, serializeStoryGroups } from './serialize'
import { isOwnStory, maySeeStory, newStory, type Story, storiesOf } from './stories'

const TYPES = ['TEXT', 'PHOTO', 'VIDEO', 'FLICK_THE_MOMENT'] as const

/** The story with the id in the path. Answers 404 if the person may not see it. */
function findVisibleStory(call: Call): Story {
  const story = storiesOf(call.state).get(call.param('id'))
  if (!maySeeStory(call.state, call.me, story)) {
    throw new HttpError(404, 'This story is no longer there.')
  }
  return story
}

/**
 * Visibility is checked first, so someone who may not see the story gets 404, and only someone who
 * can see it learns with 403 that it is not theirs.
 */
function findOwnStory(call: Call): Story {
  const story = findVisibleStory(call)
  if (isOwnStory(call.state, call.me, story)) return story
  throw new HttpError(403, 'Only the author can do this.')
}

/**
 * A sound chosen by id wins over a URL sent along with it. With neither, the story has no music.
 */
function readSoundUrl(call: Call): string | undefined {
  const id = call.text('musicId')
  if (id) return soundsOf(call.state).get(id).url
  const url = call.text('music_url')
  return url && toStoredUrl(url)
}

/**
 * A missing file counts as the wrong kind, so callers need no separate check for it.
 */
const isFileOfKind = (kind: 'image' | 'video', file: SentFile | undefined): file is SentFile =>
  file?.mimeType.startsWith(`${kind}/`) ?? false

function createStory(call: Call): Story {
  const { state, me } = call
  const type = call.choice('type', TYPES) ?? 'PHOTO'
  const page = readActingPage(call, 'pageId', 'can_create_posts')
  const privacy = call.choice('privacy', ['PUBLIC', 'FRIENDS_ONLY']) ?? 'FRIENDS_ONLY'
  // Trimmed before the check below, so a text of spaces alone is refused.
  const content = call.text('content')?.trim()
  const colour = call.text('background_color')
  const music_url = readSoundUrl(call)
  const duration = call.number('duration')
  // Only the first file is used. One sent with the request comes before finished uploads.
  const [file] = [...call.files('media'), ...readFinishedUploads(call)]
  const secondFile = call.file('secondary_media')
  if (type === 'TEXT' && !content) throw new HttpError(400, 'Please write something.')
  if (type !== 'TEXT' && !isFileOfKind(type === 'VIDEO' ? 'video' : 'image', file)) {
    throw new HttpError(400, 'Please choose a photo or video.')
  }
  if (type === 'FLICK_THE_MOMENT' && !isFileOfKind('image', secondFile)) {
    throw new HttpError(400, 'A Flick needs a photo of each camera.')
  }

  // Runs only while the story is built below, after all checks, and only for files its type uses:
  // a refused request or a text story saves no media.
  const saveFile = (upload?: SentFile) => upload && state.services.saveMedia(state, upload)
  markUploadsUsed(call)
  const stories = storiesOf(state)
  const story = newStory(stories.newId(), {
    type,
    privacy,
    author: me.id,
    page: page?.id,
    created_at: new Date().toISOString(),
    ...(type === 'TEXT' && { content, background_color: colour }),
    ...(type !== 'TEXT' && { media_url: saveFile(file) }),
    ...(type === 'FLICK_THE_MOMENT' && { secondary_media_url: saveFile(secondFile) }),
    ...(type === 'VIDEO' && {
      thumbnail_url: standardThumbnailUrl,
      media_processing_status: 'PROCESSING',
    }),
    music_url,
    duration,
  })
  stories.add(story)
  if (type === 'VIDEO') {
    // Read when the story is created, so a later change of the settings affects only newer videos.
    // With 2 seconds, the status changes after 2000 ms.
    const { videoSeconds, videoResult } = settingsOf(state)
    state.runLater(videoSeconds * 1000, () => {
      story.media_processing_status = videoResult
    })
  }
  scheduleAutoView(state, story)
  return story
}

function viewStory(call: Call) {
  const story = findVisibleStory(call)
  markViewed(call.state, call.me, story)
  return { view_count: story.views.size }
}

function markViewed(state: ServerState, person: Person, story: Story) {
  // A repeated view keeps the time of the first one, and authors do not count as their own
  // viewers.
  if (isOwnStory(state, person, story) || story.views.has(person.id)) return
  story.views.set(person.id, new Date().toISOString())
}

function reactToStory(state: ServerState, person: Person, story: Story, type: string) {
  // Has to be read before the reaction is stored. Changing a reaction replaces its type and time
  // but sends no second notice.
  const isFirst = !story.reactions.has(person.id)
  markViewed(state, person, story)
  story.reactions.set(person.id, { type, at: new Date().toISOString() })
  if (!isFirst) return
  notify(state, peopleOf(state).get(story.author), {
    type: 'STORY_REACTION',
    actor: person.id,
    story_id: story.id,
    ...(story.page && { recipient_page_id: story.page }),
  })
}

const AUTO_VIEWER = 'u-ayesha'
const VIEW_DELAY_MS = 6000
/**
 * Counted from the view, so the reaction comes 10 seconds after the story was created.
 */
const REACTION_DELAY_MS = 4000

/** Ayesha views a new story and reacts to it, if she may see it and no app is connected as her. */
function scheduleAutoView(state: ServerState, story: Story) {
  const person = peopleOf(state).get(AUTO_VIEWER)
  // Checked anew by each timer, because the story may be deleted or the app connected in between.
  // Comparing the object, not just the id, also rules out another story stored under the same id.
  const canView = () =>
    !state.services.isConnected(person) &&
    maySeeStory(state, person, story) &&
    storiesOf(state).find(story.id) === story
  state.runLater(VIEW_DELAY_MS, () => canView() && markViewed(state, person, story))
  // Does not depend on the first timer: if the view was skipped, `reactToStory` still records one.
  state.runLater(
    VIEW_DELAY_MS + REACTION_DELAY_MS,
    () => canView() && reactToStory(state, person, story, 'LOVE'),
  )
}

export function register(server: ApiServer) {
  server.get('/stories', (call) => ({
    stories: call.paginate(serializeStoryGroups(call.state, call.me)),
  }))
  server.post('/stories', (call) => serializeStory(createStory(call), call.me))
  server.post('/stories/:id/view', viewStory)
  server.post('/stories/:id/reaction', (call) => {
    const story = findVisibleStory(call)
    const type = call.choice('reaction_type', reactionKinds)
    if (!type) throw new HttpError(400, 'Please choose a reaction.')
    // Stories of one's own page are allowed: the reaction comes from the person, not from the page.
    if (story.page === undefined && story.author === call.me.id) {
      throw new HttpError(403, 'Nobody reacts to their own story.')
    }
    reactToStory(call.state, call.me, story, type)
  })
  server.get('/stories/:id/viewers', (call) =>
    serializeInteractions(call.state, findOwnStory(call), 'views'),
  )
  server.get('/stories/:id/reactions', (call) =>
    serializeInteractions(call.state, findOwnStory(call), 'reactions'),
  )
  server.delete('/stories/:id', (call) => storiesOf(call.state).remove(findOwnStory(call)))

  server.staff.makeEditable<Story>('story', {
    records: storiesOf,
    // Staff get the story as its author sees it.
    serialize: (state, story) => serializeStory(story, peopleOf(state).get(story.author)),
  })
}
