import { soundsOf } from '../dodar/sounds'
import type { ApiServer } from '../frame/apiServer'
import type { Call } from '../frame/call'
import type { SentFile } from '../frame/forms'
import { Refusal } from '../frame/refusal'
import { toStoredUrl } from '../frame/urls'
import { standardStill } from '../media/catalogue'
import { notify } from '../notifications/notices'
import { reactionKinds } from '../posts/reactions'
import { markUploadsUsed, readFinishedUploads } from '../uploads/uploads'
import { readActingPage } from '../world/pages'
import { peopleOf } from '../world/people'
import type { Person } from '../world/person'
import { settingsOf } from '../world/settings'
import type { World } from '../world/world'
import { serializeInteractions, serializeStory, serializeStoryGroups } from './serialize'
import { isOwnStory, maySeeStory, newStory, type Story, storiesOf } from './stories'

const TYPES = ['TEXT', 'PHOTO', 'VIDEO', 'FLICK_THE_MOMENT'] as const

/** The story with the id in the path. Answers 404 if the person may not see it. */
function visibleStory(call: Call): Story {
  const story = storiesOf(call.world).get(call.param('id'))
  if (!maySeeStory(call.world, call.me, story)) {
    throw new Refusal(404, 'This story is no longer there.')
  }
  return story
}

function ownStory(call: Call): Story {
  const story = visibleStory(call)
  if (isOwnStory(call.world, call.me, story)) return story
  throw new Refusal(403, 'Only the author can do this.')
}

function readSoundUrl(call: Call): string | undefined {
  const id = call.text('musicId')
  if (id) return soundsOf(call.world).get(id).url
  const url = call.text('music_url')
  return url && toStoredUrl(url)
}

const isFileOfKind = (kind: 'image' | 'video', file: SentFile | undefined): file is SentFile =>
  file?.mimeType.startsWith(`${kind}/`) ?? false

function createStory(call: Call): Story {
  const { world, me } = call
  const type = call.choice('type', TYPES) ?? 'PHOTO'
  const page = readActingPage(call, 'pageId', 'can_create_posts')
  const privacy = call.choice('privacy', ['PUBLIC', 'FRIENDS_ONLY']) ?? 'FRIENDS_ONLY'
  const content = call.text('content')?.trim()
  const colour = call.text('background_color')
  const music_url = readSoundUrl(call)
  const duration = call.number('duration')
  const [file] = [...call.files('media'), ...readFinishedUploads(call)]
  const secondFile = call.file('secondary_media')
  if (type === 'TEXT' && !content) throw new Refusal(400, 'Please write something.')
  if (type !== 'TEXT' && !isFileOfKind(type === 'VIDEO' ? 'video' : 'image', file)) {
    throw new Refusal(400, 'Please choose a photo or video.')
  }
  if (type === 'FLICK_THE_MOMENT' && !isFileOfKind('image', secondFile)) {
    throw new Refusal(400, 'A Flick needs a photo of each camera.')
  }

  const saveFile = (upload?: SentFile) => upload && world.services.saveMedia(world, upload)
  markUploadsUsed(call)
  const stories = storiesOf(world)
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
      thumbnail_url: standardStill,
      media_processing_status: 'PROCESSING',
    }),
    music_url,
    duration,
  })
  stories.add(story)
  if (type === 'VIDEO') {
    const { videoSeconds, videoResult } = settingsOf(world)
    world.later(videoSeconds * 1000, () => {
      story.media_processing_status = videoResult
    })
  }
  scheduleAutoView(world, story)
  return story
}

function viewStory(call: Call) {
  const story = visibleStory(call)
  markViewed(call.world, call.me, story)
  return { view_count: story.views.size }
}

function markViewed(world: World, person: Person, story: Story) {
  if (isOwnStory(world, person, story) || story.views.has(person.id)) return
  story.views.set(person.id, new Date().toISOString())
}

function reactToStory(world: World, person: Person, story: Story, type: string) {
  const isFirst = !story.reactions.has(person.id)
  markViewed(world, person, story)
  story.reactions.set(person.id, { type, at: new Date().toISOString() })
  if (!isFirst) return
  notify(world, peopleOf(world).get(story.author), {
    type: 'STORY_REACTION',
    actor: person.id,
    story_id: story.id,
    ...(story.page && { recipient_page_id: story.page }),
  })
}

const AUTO_VIEWER = 'u-ayesha'
const VIEW_DELAY_MS = 6000
const REACTION_DELAY_MS = 4000

/** Ayesha views a new story and reacts to it, if she may see it and no app is connected as her. */
function scheduleAutoView(world: World, story: Story) {
  const person = peopleOf(world).get(AUTO_VIEWER)
  const canView = () =>
    !world.services.isConnected(person) &&
    maySeeStory(world, person, story) &&
    storiesOf(world).find(story.id) === story
  world.later(VIEW_DELAY_MS, () => canView() && markViewed(world, person, story))
  world.later(
    VIEW_DELAY_MS + REACTION_DELAY_MS,
    () => canView() && reactToStory(world, person, story, 'LOVE'),
  )
}

export function register(server: ApiServer) {
  server.get('/stories', (call) => ({
    stories: call.paginate(serializeStoryGroups(call.world, call.me)),
  }))
  server.post('/stories', (call) => serializeStory(createStory(call), call.me))
  server.post('/stories/:id/view', viewStory)
  server.post('/stories/:id/reaction', (call) => {
    const story = visibleStory(call)
    const type = call.choice('reaction_type', reactionKinds)
    if (!type) throw new Refusal(400, 'Please choose a reaction.')
    // Stories of one's own page are allowed: the reaction comes from the person, not from the page.
    if (story.page === undefined && story.author === call.me.id) {
      throw new Refusal(403, 'Nobody reacts to their own story.')
    }
    reactToStory(call.world, call.me, story, type)
  })
  server.get('/stories/:id/viewers', (call) =>
    serializeInteractions(call.world, ownStory(call), 'views'),
  )
  server.get('/stories/:id/reactions', (call) =>
    serializeInteractions(call.world, ownStory(call), 'reactions'),
  )
  server.delete('/stories/:id', (call) => storiesOf(call.world).remove(ownStory(call)))

  server.staff.makeEditable<Story>('story', {
    records: storiesOf,
    serialize: (world, story) => serializeStory(story, peopleOf(world).get(story.author)),
  })
}
