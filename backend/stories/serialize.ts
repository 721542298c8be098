/*
 * Turns stored stories into the objects sent to a client, fitted to the person who asks. The list
 * is filtered with isListedFor, sorted oldest first, gathered per author and then mapped, each
 * story passing through serializeStory and each group getting one author block. The viewers or
 * reactions of a single story take a separate path, straight from its maps. Whether the viewer may
 * ask for that story or its interactions has to be decided by the caller.
 */
import { pagesOf } from '../state/pages'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import type { ServerState } from '../state/serverState'
import { isListedFor, type Story, storiesOf } from './stories'

/** A video that is still being processed, or has failed, is sent without its media URLs. */
export function serializeStory(story: Story, viewer: Person) {
  const { id, type, content, background_color, music_url, created_at, views, reactions } = story
  // Spreading `false` adds nothing, so the URL keys are absent until the media is ready; the
  // status is sent in any case.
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

function serializeAuthor(state: ServerState, { author, page }: Story) {
  // A page story also has an `author`, but the page takes precedence, so the person behind it is
  // not sent.
  const profile = page === undefined ? peopleOf(state).get(author) : pagesOf(state).pages.get(page)
  const { id, name, username, image, is_verified } = profile
  const user_id = 'page_id' in profile ? profile.page_id : profile.user_id
  return { id, user_id, name, username, image, is_verified, isPage: page !== undefined }
}

/** Stories grouped by author: the viewer's own first, then the others by their newest story. */
export function serializeStoryGroups(state: ServerState, viewer: Person) {
  const groups = new Map<string, Story[]>()
  const listed = storiesOf(state).where((story) => isListedFor(state, viewer, story))
  // This order carries over into the groups, so the last story of a group is its newest, which
  // newestTime relies on.
  listed.sort((a, b) => a.created_at.localeCompare(b.created_at))
  for (const story of listed) {
    // The prefix keeps person 7 and page 7 in separate groups.
    const key = story.page === undefined ? `person ${story.author}` : `page ${story.page}`
    groups.set(key, [...(groups.get(key) ?? []), story])
  }
  const isOwnGroup = ([story]: Story[]) => story?.page === undefined && story?.author === viewer.id
  const newestTime = (stories: Story[]) => stories.at(-1)?.created_at ?? ''
  // If only `b` is the viewer's group, 1 - 0 is positive and puts it first; 0 falls through to the
  // time.
  return [...groups.values()]
    .sort(
      (a, b) =>
        Number(isOwnGroup(b)) - Number(isOwnGroup(a)) || newestTime(b).localeCompare(newestTime(a)),
    )
    .map((stories) => ({
      user: serializeAuthor(state, stories[0] as Story),
      stories: stories.map((story) => serializeStory(story, viewer)),
    }))
}

/** Who saw a story, or who reacted to it, the latest first. */
export function serializeInteractions(
  state: ServerState,
  story: Story,
  kind: 'views' | 'reactions',
) {
  const entries =
    kind === 'views'
      ? [...story.views].map(([person, at]) => ({ person, at, fields: { viewed_at: at } }))
      : [...story.reactions].map(([person, { type, at }]) => ({
          person,
          at,
          fields: { reaction_type: type, reacted_at: at },
        }))
  return entries
    .sort((a, b) => b.at.localeCompare(a.at))
    .flatMap(({ person, fields }, index) => {
      // A person who is not found is skipped, but the index still counts them: with the second of
      // three missing, the ids are 1 and 3.
      const user = peopleOf(state).find(person)
      if (!user) return []
      const { user_id, name, image } = user
      return [{ id: index + 1, user_id, user: { user_id, name, image }, ...fields }]
    })
}
