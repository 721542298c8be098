/*
 * Shapes stories for sending, from the point of view of one viewer. Groups are built from the
 * stories that isOffered lets through: they are put in order of time, collected under a key for
 * their person or page, and sent with the author once and the stories below. Views and reactions
 * of a single story are listed separately, with a short profile of each person. Only the group
 * list filters by what the viewer may see.
 */
import { pagesOf } from '../world/pages'
import { peopleOf } from '../world/people'
import type { Person } from '../world/person'
import type { World } from '../world/world'
import { isOffered, type Story, storiesOf } from './stories'

/** A video that is still being processed, or has failed, is sent without its media URLs. */
export function showStory(story: Story, viewer: Person) {
  const { id, type, content, background_color, music_url, created_at, views, reactions } = story
  // For any other status the spread below gets `false` and leaves out all three URL keys, instead
  // of sending them empty.
  const isReady = story.media_processing_status === 'READY'
  return {
    id,
    type,
    content,
    background_color,
    ...(isReady && {
      media_url: story.media_url,
      secondary_media_url: story.secondary_media_url,
      thumbnail_url: story.thumbnail_url,
    }),
    music_url,
    duration: story.duration,
    media_processing_status: story.media_processing_status,
    created_at,
    view_count: views.size,
    reaction_count: reactions.size,
    is_viewed: views.has(viewer.id),
  }
}

function showAuthor(world: World, { author, page }: Story) {
  const face = page === undefined ? peopleOf(world).get(author) : pagesOf(world).pages.get(page)
  const { id, name, username, image, is_verified } = face
  // Pages and people keep their outward id under different names; both are sent as `user_id`, and
  // `isPage` tells them apart.
  const user_id = 'page_id' in face ? face.page_id : face.user_id
  return { id, user_id, name, username, image, is_verified, isPage: page !== undefined }
}

/** Stories grouped by author: the viewer's own first, then the others by their newest story. */
export function showGroups(world: World, viewer: Person) {
  const groups = new Map<string, Story[]>()
  const offered = storiesOf(world).where((story) => isOffered(world, viewer, story))
  // Must come before the grouping: stories are appended in this order, and `newest` reads the last
  // one of each group.
  offered.sort((one, other) => one.created_at.localeCompare(other.created_at))
  for (const story of offered) {
    const key = story.page === undefined ? `person ${story.author}` : `page ${story.page}`
    groups.set(key, [...(groups.get(key) ?? []), story])
  }
  // The first story speaks for the whole group, as all share one key. A page's group does not
  // count as the viewer's own, even if they wrote its stories.
  const isOwn = ([story]: Story[]) => story?.page === undefined && story?.author === viewer.id
  const newest = (stories: Story[]) => stories.at(-1)?.created_at ?? ''
  return [...groups.values()]
    .sort(
      (one, other) =>
        Number(isOwn(other)) - Number(isOwn(one)) || newest(other).localeCompare(newest(one)),
    )
    .map((stories) => ({
      user: showAuthor(world, stories[0] as Story),
      stories: stories.map((story) => showStory(story, viewer)),
    }))
}

/** Who saw a story, or who reacted to it, the latest first. */
export function showWatchers(world: World, story: Story, what: 'views' | 'reactions') {
  // Both maps are brought to one form, so that sorting and lookup are shared; `times` holds the
  // fields that differ.
  const entries =
    what === 'views'
      ? [...story.views].map(([person, at]) => ({ person, at, times: { viewed_at: at } }))
      : [...story.reactions].map(([person, { type, at }]) => ({
          person,
          at,
          times: { reaction_type: type, reacted_at: at },
        }))
  return entries
    .sort((one, other) => other.at.localeCompare(one.at))
    .flatMap(({ person, times }, index) => {
      const user = peopleOf(world).find(person)
      if (!user) return []
      const { user_id, name, image } = user
      // Numbered by place in the sorted list before missing people are dropped, so the ids can
      // have gaps.
      return [{ id: index + 1, user_id, user: { user_id, name, image }, ...times }]
    })
}
