import { soundsOf } from '../dodar/sounds'
import { keptAddress } from '../frame/addresses'
import type { Call } from '../frame/call'
import type { SentFile } from '../frame/forms'
import type { Frame } from '../frame/frame'
import { Refusal } from '../frame/refusal'
import { standardStill } from '../media/catalogue'
import { notify } from '../notifications/notices'
import { reactionKinds } from '../posts/reactions'
import { finishedUploads, spendUploads } from '../uploads/uploads'
import { actingPage } from '../world/pages'
import { peopleOf } from '../world/people'
import type { Person } from '../world/person'
import { settingsOf } from '../world/settings'
import type { World } from '../world/world'
import { showGroups, showStory, showWatchers } from './show'
import { isOwnStory, mayWatch, newStory, type Story, storiesOf } from './stories'

const TYPES = ['TEXT', 'PHOTO', 'VIDEO', 'FLICK_THE_MOMENT'] as const

/** The story with the id in the path. Answers 404 if the person may not see it. */
function watchedStory(call: Call): Story {
  const story = storiesOf(call.world).get(call.param('id'))
  if (!mayWatch(call.world, call.me, story)) {
    throw new Refusal(404, 'This story is no longer there.')
  }
  return story
}

function ownStory(call: Call): Story {
  const story = watchedStory(call)
  if (isOwnStory(call.world, call.me, story)) return story
  throw new Refusal(403, 'Only the author can do this.')
}

function sentSound(call: Call): string | undefined {
  const id = call.text('musicId')
  if (id) return soundsOf(call.world).get(id).url
  const address = call.text('music_url')
  return address && keptAddress(address)
}

const isOf = (kind: 'image' | 'video', file: SentFile | undefined): file is SentFile =>
  file?.mimeType.startsWith(`${kind}/`) ?? false

function createStory(call: Call): Story {
  const { world, me } = call
  const type = call.choice('type', TYPES) ?? 'PHOTO'
  const page = actingPage(call, 'pageId', 'can_create_posts')
  const privacy = call.choice('privacy', ['PUBLIC', 'FRIENDS_ONLY']) ?? 'FRIENDS_ONLY'
  const content = call.text('content')?.trim()
  const colour = call.text('background_color')
  const music_url = sentSound(call)
  const duration = call.number('duration')
  const [file] = [...call.files('media'), ...finishedUploads(call)]
  const second = call.file('secondary_media')
  if (type === 'TEXT' && !content) throw new Refusal(400, 'Please write something.')
  if (type !== 'TEXT' && !isOf(type === 'VIDEO' ? 'video' : 'image', file)) {
    throw new Refusal(400, 'Please choose a photo or video.')
  }
  if (type === 'FLICK_THE_MOMENT' && !isOf('image', second)) {
    throw new Refusal(400, 'A Flick needs a photo of each camera.')
  }

  const save = (sent?: SentFile) => sent && world.outside.saveMedia(world, sent)
  spendUploads(call)
  const stories = storiesOf(world)
  const story = newStory(stories.newId(), {
    type,
    privacy,
    author: me.id,
    page: page?.id,
    created_at: new Date().toISOString(),
    ...(type === 'TEXT' && { content, background_color: colour }),
    ...(type !== 'TEXT' && { media_url: save(file) }),
    ...(type === 'FLICK_THE_MOMENT' && { secondary_media_url: save(second) }),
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
  letWatch(world, story)
  return story
}

function view(call: Call) {
  const story = watchedStory(call)
  see(call.world, call.me, story)
  return { view_count: story.views.size }
}

function see(world: World, person: Person, story: Story) {
  if (isOwnStory(world, person, story) || story.views.has(person.id)) return
  story.views.set(person.id, new Date().toISOString())
}

function react(world: World, person: Person, story: Story, type: string) {
  const isFirst = !story.reactions.has(person.id)
  see(world, person, story)
  story.reactions.set(person.id, { type, at: new Date().toISOString() })
  if (!isFirst) return
  notify(world, peopleOf(world).get(story.author), {
    type: 'STORY_REACTION',
    actor: person.id,
    story_id: story.id,
    ...(story.page && { recipient_page_id: story.page }),
  })
}

const WATCHING = 'u-ayesha'
const FINDING_MS = 6000
const WATCHING_MS = 4000

/** Ayesha views a new story and reacts to it, if she may see it and no app is connected as her. */
function letWatch(world: World, story: Story) {
  const person = peopleOf(world).get(WATCHING)
  const isWatching = () =>
    !world.outside.isConnected(person) &&
    mayWatch(world, person, story) &&
    storiesOf(world).find(story.id) === story
  world.later(FINDING_MS, () => isWatching() && see(world, person, story))
  world.later(FINDING_MS + WATCHING_MS, () => isWatching() && react(world, person, story, 'LOVE'))
}

export function register(server: Frame) {
  server.get('/stories', (call) => ({ stories: call.paged(showGroups(call.world, call.me)) }))
  server.post('/stories', (call) => showStory(createStory(call), call.me))
  server.post('/stories/:id/view', view)
  server.post('/stories/:id/reaction', (call) => {
    const story = watchedStory(call)
    const type = call.choice('reaction_type', reactionKinds)
    if (!type) throw new Refusal(400, 'Please choose a reaction.')
    // Stories of one's own page are allowed: the reaction comes from the person, not from the page.
    if (story.page === undefined && story.author === call.me.id) {
      throw new Refusal(403, 'Nobody reacts to their own story.')
    }
    react(call.world, call.me, story, type)
  })
  server.get('/stories/:id/viewers', (call) => showWatchers(call.world, ownStory(call), 'views'))
  server.get('/stories/:id/reactions', (call) =>
    showWatchers(call.world, ownStory(call), 'reactions'),
  )
  server.delete('/stories/:id', (call) => storiesOf(call.world).remove(ownStory(call)))

  server.staff.manage<Story>('story', {
    records: storiesOf,
    show: (world, story) => showStory(story, peopleOf(world).get(story.author)),
  })
}
