import { pictureIn, resolveImageUrl } from '@/Core/Network/addresses'
import {
  countOf,
  type FieldPaths,
  fieldPaths,
  first,
  id as idIn,
  recordIn,
  shortName,
  textOf,
} from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { settings } from '@/Core/settings'
import type { Id } from '@/Core/types'
import { type FeelEntry, normalizeFeelsCacheEntries } from '@/Services/Dodar/videoPosts'
import { PERSON } from '@/Services/Posts/reading/postFields'

/** A sound as the app shows it, and as the recorder and the story composer get it. */
export interface MusicDisplayItem {
  id?: Id
  musicKey?: string
  /** The URL of the audio; empty if there is none. */
  audio: string
  /** Empty for a sound without a name: screens then show a translated text. */
  title: string
  cover: string
  /** The length as the server sends it, such as "0:45" or 45. */
  timeFrame: string | number
  /** 0 if the length is unknown. */
  durationSec: number
  artist: string
  status?: string
  isOriginalAudio: boolean
  owner?: SoundOwner
}

interface SoundOwner {
  userId?: Id
  name?: string
  image?: string
  is_verified?: boolean
}

export interface MusicList {
  sounds: MusicDisplayItem[]
  /** How many sounds the server sent, unplayable ones included: the next offset counts them. */
  received: number
  hasMore: boolean
}

export interface MusicDetails {
  sound?: MusicDisplayItem
  usagePosts: FeelEntry[]
  usageCount: number
}

/** The cover of a sound that has no picture. */
export const DEFAULT_MUSIC_IMAGE = `${(settings.mediaUrl || settings.baseUrl).replace(/\/$/, '')}/uploads/unnamed.png`

const SOUND = {
  key: fieldPaths('music_id musicKey'),
  audio: fieldPaths('audio audio_url audioUrl'),
  cover: fieldPaths(
    'sourcePost.thumbnail_url sourcePost.media_url thumbnail image cover user.image owner.image',
  ),
  title: fieldPaths('title sourcePost.content'),
  time: fieldPaths('timeFrame duration durationSec'),
  isOriginal: fieldPaths('is_original_audio isOriginalAudio'),
  owner: fieldPaths('user owner'),
} as const

/** The first of these fields that is not blank: the server sends empty texts for missing values. */
const filledAt = (source: unknown, at: FieldPaths): string =>
  at.map((steps) => textOf(first(source, [steps])).trim()).find(Boolean) ?? ''

function ownerOf(track: unknown): SoundOwner | undefined {
  const owner = first(track, SOUND.owner)
  if (!isRecord(owner)) return undefined
  return {
    userId: idIn(first(owner, PERSON.id)),
    name: shortName(owner.name) ?? '',
    image: pictureIn(owner.image),
    is_verified: Boolean(owner.is_verified),
  }
}

/** Converts the server's length, such as 45, "45s" or "1:30", to seconds; 0 if there is none. */
function secondsIn(length: unknown): number {
  const text = textOf(length).trim()
  const [, minutes, rest] = /^(\d+):(\d+)$/.exec(text) ?? []
  const seconds = minutes ? Number(minutes) * 60 + Number(rest) : Number.parseFloat(text)
  return seconds > 0 && Number.isFinite(seconds) ? seconds : 0
}

/** Parses a sound from the server or from route parameters. */
export function mapMusicItemToDisplay(
  track: unknown,
  fallbackCover = DEFAULT_MUSIC_IMAGE,
): MusicDisplayItem {
  const { id, duration, timeFrame, status } = recordIn(track)
  const owner = ownerOf(track)
  return {
    id: idIn(id),
    musicKey: filledAt(track, SOUND.key) || undefined,
    audio: resolveImageUrl(filledAt(track, SOUND.audio)),
    title: filledAt(track, SOUND.title),
    cover: resolveImageUrl(filledAt(track, SOUND.cover) || fallbackCover),
    timeFrame: idIn(first(track, SOUND.time)) ?? '0:00',
    durationSec: secondsIn(duration ?? timeFrame),
    artist: owner?.name ?? '',
    status: textOf(status) || undefined,
    isOriginalAudio: Boolean(first(track, SOUND.isOriginal)),
    owner,
  }
}

/** Whether the service has paused the sound, so that it cannot be played or used. */
export const isPausedSound = (sound: { status?: string } | undefined): boolean =>
  sound?.status === 'PAUSED'

const LISTS = fieldPaths('responseObject.music responseObject data items tracks songs')
const NESTED = fieldPaths('results list music')

/** The list of sounds in a reply, under any of the names that the server uses. */
export function tracksIn(reply: unknown): unknown[] {
  const found = Array.isArray(reply) ? reply : first(reply, LISTS)
  const list = Array.isArray(found) ? found : first(found, NESTED)
  return Array.isArray(list) ? list : []
}

/** Parses a list of sounds, without those that have no audio to play. */
export const soundsIn = (list: readonly unknown[]): MusicDisplayItem[] =>
  list.map((track) => mapMusicItemToDisplay(track)).filter(({ audio }) => audio)

export function mapMusicDetails(details: unknown): MusicDetails {
  const { music, usagePosts, usageCount } = recordIn(details)
  const posts = normalizeFeelsCacheEntries(usagePosts)
  return {
    sound: isRecord(music) ? mapMusicItemToDisplay(music) : undefined,
    usagePosts: posts,
    usageCount: Math.max(countOf(usageCount), posts.length),
  }
}
