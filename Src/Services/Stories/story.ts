import type { Actor } from '@/Core/ActiveProfile/ActiveProfile'
import { resolveImageUrl } from '@/Core/Network/baseUrls'
import {
  countOrZero,
  type FieldPaths,
  fieldPaths,
  parseBoolean,
  parseName,
  readField,
  textOrEmpty,
} from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import { parseTime } from '@/Services/timestamps'
import { hasFailedMedia } from '@/Services/Uploads/hasFailedMedia'

/** What a story shows. "pending": nothing, usually because the server still processes its file. */
type StoryKind = 'text' | 'photo' | 'video' | 'flick' | 'pending'

export interface StoryItem {
  id: string
  kind: StoryKind
  /** The server could not process its file, so there will never be anything to see. */
  hasFailed: boolean
  text: string
  /** The background of a text story. */
  colour: string
  /** The photo, or the one from a Flick's back camera. */
  picture: string
  /** The photo from a Flick's front camera. */
  front: string
  video: string
  /** The preview image of a video; "" if there is none. */
  videoPreview: string
  sound: string
  createdAt: string
  views: number
  reactions: number
  isSeen: boolean
}

export interface StoryAuthor {
  /** The person's or page's text id and numeric id. */
  ids: string[]
  name: string
  image: string
  isVerified: boolean
  isPage: boolean
}

/** The stories of one author, the oldest first. */
export interface StoryGroup {
  key: string
  author: StoryAuthor
  stories: StoryItem[]
}

const STORY_PATHS = {
  video: fieldPaths('media_url'),
  photo: fieldPaths('thumbnail_url media_url'),
  videoPreview: fieldPaths('thumbnail_url'),
  back: fieldPaths('media_url back_image media.0.media_url'),
  front: fieldPaths('secondary_media_url front_image media.1.media_url media.0.media_url'),
  sound: fieldPaths('music_url music.audio_url music.audio'),
} as const

const DEFAULT_COLOUR = '#0084FF'

/** Older app versions stored the background of a text story as the name of a style class. */
const NAMED_COLOURS: Record<string, string> = {
  'bg-primary': DEFAULT_COLOUR,
  'bg-primary/70': DEFAULT_COLOUR,
  'bg-red-500': '#ef4444',
  'bg-green-500': '#22c55e',
  'bg-purple-500': '#a855f7',
  'bg-pink-500': '#ec4899',
  'bg-orange-500': '#f97316',
  'bg-zinc-900': '#18181b',
  'bg-indigo-500': '#6366f1',
  'bg-gradient-to-br from-indigo-500 via-purple-500 to-pink-500': '#6366f1',
}

const colourOf = (value: unknown): string => {
  const colour = textOrEmpty(value).trim()
  return /^#[0-9a-f]{6}$/i.test(colour) ? colour : (NAMED_COLOURS[colour] ?? DEFAULT_COLOUR)
}

/** The first URL that is not empty: the server sends "" for a missing file. */
const findUrl = (story: unknown, paths: FieldPaths): string =>
  paths.map((path) => resolveImageUrl(readField(story, [path]))).find(Boolean) ?? ''

const MEDIA_TYPES = /^(PHOTO|VIDEO|FLICK.*)$/

interface StoryParts {
  hasText: boolean
  hasVideo: boolean
  hasPhoto: boolean
  /** Whether there are two different photos. */
  hasTwoPhotos: boolean
}

function storyKind(type: string, parts: StoryParts): StoryKind {
  if (type === 'TEXT') return parts.hasText ? 'text' : 'pending'
  if (type === 'VIDEO' && parts.hasVideo) return 'video'
  if (parts.hasTwoPhotos) return 'flick'
  if (parts.hasPhoto) return 'photo'
  return parts.hasText && !MEDIA_TYPES.test(type) ? 'text' : 'pending'
}

/** `null` for a story without an id: it could neither be reported as seen nor deleted. */
function mapStory(value: unknown): StoryItem | null {
  if (!isRecord(value)) return null
  const id = textOrEmpty(value.id)
  if (!id) return null
  const type = textOrEmpty(value.type).trim().toUpperCase()
  const text = textOrEmpty(value.content).trim()
  const isFlick = type.startsWith('FLICK')
  const video = findUrl(value, STORY_PATHS.video)
  const front = isFlick ? findUrl(value, STORY_PATHS.front) : ''
  const picture = isFlick
    ? findUrl(value, STORY_PATHS.back) || front
    : findUrl(value, STORY_PATHS.photo)
  const kind = storyKind(type, {
    hasText: text !== '',
    hasVideo: video !== '',
    hasPhoto: picture !== '',
    hasTwoPhotos: front !== '' && front !== picture,
  })
  const reactions = Array.isArray(value.reactions) ? value.reactions.length : value.reaction_count
  return {
    id,
    kind,
    hasFailed: kind === 'pending' && hasFailedMedia(value),
    text,
    colour: kind === 'text' ? colourOf(value.background_color) : '',
    picture,
    front,
    video: kind === 'video' ? video : '',
    videoPreview: findUrl(value, STORY_PATHS.videoPreview),
    sound: findUrl(value, STORY_PATHS.sound),
    createdAt: parseTime(value.created_at) ?? '',
    views: countOrZero(value.view_count),
    reactions: countOrZero(reactions),
    isSeen: parseBoolean(value.is_viewed) === true,
  }
}

/** Accounts that never got a name have a long key instead: their stories are left out. */
const GENERATED_NAME = /^[a-z0-9]{20,}$/i

function mapGroup(value: unknown): StoryGroup | null {
  if (!isRecord(value) || !isRecord(value.user) || !Array.isArray(value.stories)) return null
  const { user } = value
  const name = parseName(user.name ?? user.username) ?? ''
  const ids = [user.user_id, user.id].map((id) => textOrEmpty(id)).filter(Boolean)
  const seenIds = new Set<string>()
  const stories = value.stories.map(mapStory).filter((story): story is StoryItem => {
    if (!story || seenIds.has(story.id)) return false
    seenIds.add(story.id)
    return true
  })
  if (!name || GENERATED_NAME.test(name) || !stories.length) return null
  const isPage = parseBoolean(user.isPage) === true
  return {
    key: `${isPage ? 'page' : 'person'} ${ids[0] ?? name}`,
    author: {
      ids,
      name,
      image: resolveImageUrl(user.image),
      isVerified: parseBoolean(user.is_verified) === true,
      isPage,
    },
    stories,
  }
}

/** Reads stories by author, from the server or the cache, without malformed ones and duplicates. */
export function mapStoryGroups(list: unknown): StoryGroup[] {
  const groups = new Map<string, StoryGroup>()
  for (const value of Array.isArray(list) ? list : []) {
    const group = mapGroup(value)
    if (group && !groups.has(group.key)) groups.set(group.key, group)
  }
  return [...groups.values()]
}

/** An author's stories that can be watched. If none is ready, only the first, shown as pending. */
export function watchableStories({ stories }: StoryGroup): StoryItem[] {
  const ready = stories.filter(({ kind }) => kind !== 'pending')
  return ready.length ? ready : stories.slice(0, 1)
}

export const isReady = ({ stories }: StoryGroup): boolean =>
  stories.some(({ kind }) => kind !== 'pending')

export const isAllSeen = ({ stories }: StoryGroup): boolean => stories.every(({ isSeen }) => isSeen)

/** Puts authors with unseen stories first; otherwise keeps the server's order. */
export const sortUnseenFirst = (groups: readonly StoryGroup[]): StoryGroup[] => [
  ...groups.filter((group) => !isAllSeen(group)),
  ...groups.filter(isAllSeen),
]

/** Whom the viewer acts as. Needs `isPage`, since a person and a page can have the same id. */
export type StoryViewer = Pick<Actor, 'isPage' | 'ids'>

/** Whether the viewer acts as this author: the person themselves, or one of their pages. */
export const isByViewer = ({ isPage, ids }: StoryAuthor, viewer: StoryViewer): boolean =>
  isPage === viewer.isPage && viewer.ids.some((id) => ids.includes(id))

/** The ids of the viewer's own stories that are still being processed; `undefined` if none. */
export function processingStoryIds(
  groups: readonly StoryGroup[],
  viewer: StoryViewer,
): string[] | undefined {
  const ownGroups = groups.filter(({ author }) => isByViewer(author, viewer))
  const processing = ownGroups.flatMap(({ stories }) =>
    stories.filter(({ kind, hasFailed }) => kind === 'pending' && !hasFailed),
  )
  return processing.length ? processing.map(({ id }) => id) : undefined
}
