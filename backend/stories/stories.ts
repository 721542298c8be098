import { Records } from '../frame/records'
import { hasPagePermission, pagesOf } from '../state/pages'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import { relationsOf } from '../state/relations'
import { defineData, type ServerState } from '../state/serverState'
import { seedStories } from './seedStories'

export type Story = {
  id: number
  type: 'TEXT' | 'PHOTO' | 'VIDEO' | 'FLICK_THE_MOMENT'
  privacy: 'PUBLIC' | 'FRIENDS_ONLY'
  /** `id` of the person who created it. `page`: `id` of the page if it was posted as one. */
  author: number
  page?: number
  created_at: string
  content?: string
  background_color?: string
  media_url?: string
  secondary_media_url?: string
  thumbnail_url?: string
  music_url?: string
  /** Length of the sound in milliseconds. */
  duration?: number
  media_processing_status: 'READY' | 'PROCESSING' | 'FAILED'
  moderation_status: 'APPROVED' | 'REJECTED'
  /** When each person viewed the story, and how they reacted. Key: `id` of the person. */
  views: Map<number, string>
  reactions: Map<number, { type: string; at: string }>
}

export type NewStoryFields = Pick<Story, 'type' | 'author' | 'created_at'> & Partial<Story>

const LIFETIME_MS = 24 * 60 * 60 * 1000

export const newStory = (id: number, fields: NewStoryFields): Story => ({
  privacy: 'PUBLIC',
  media_processing_status: 'READY',
  moderation_status: 'APPROVED',
  views: new Map(),
  reactions: new Map(),
  ...fields,
  id,
})

export const storiesOf = defineData((state) => {
  const stories = new Records<Story>('story')
  for (const sample of seedStories(state)) {
    stories.add(newStory(sample.id ?? stories.newId(), sample))
  }
  return stories
})

export function isOwnStory(state: ServerState, person: Person, { author, page }: Story): boolean {
  if (page === undefined) return author === person.id
  return hasPagePermission(state, person, pagesOf(state).pages.get(page), 'can_create_posts')
}

const isRecent = ({ created_at }: Story) => Date.now() - Date.parse(created_at) < LIFETIME_MS

/** Whether this person may see the story. False for everybody once it is 24 hours old. */
export function maySeeStory(state: ServerState, person: Person, story: Story): boolean {
  if (!isRecent(story)) return false
  if (isOwnStory(state, person, story)) return true
  const relations = relationsOf(state)
  const { author, page, privacy } = story
  if (story.moderation_status !== 'APPROVED' || relations.areBlocked(person.id, author))
    return false
  if (page !== undefined) return true
  if (relations.areFriends(person.id, author)) return true
  const isPublicProfile = !peopleOf(state).get(author).is_private_profile
  return privacy === 'PUBLIC' && (isPublicProfile || relations.follows(person.id, author))
}

/** Whether the story appears in this person's list of stories. */
export function isListedFor(state: ServerState, person: Person, story: Story): boolean {
  if (!maySeeStory(state, person, story)) return false
  if (isOwnStory(state, person, story)) return true
  const relations = relationsOf(state)
  if (story.page !== undefined) {
    const page = pagesOf(state).pages.get(story.page)
    return (
      page.followers.has(person.id) || hasPagePermission(state, person, page, 'can_manage_messages')
    )
  }
  return relations.areFriends(person.id, story.author) || relations.follows(person.id, story.author)
}
