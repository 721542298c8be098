import { parseImageUrl, resolveImageUrl } from '@/Core/Network/baseUrls'
import {
  countOrZero,
  type FieldPaths,
  fieldPaths,
  parseId,
  parseName,
  readField,
  recordOrEmpty,
  textOrEmpty,
} from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import { settings } from '@/Core/settings'
import type { Id } from '@/Core/types'
import { type FeelEntry, normalizeFeelsCacheEntries } from '@/Services/Dodar/videoPosts'
import { PERSON_PATHS } from '@/Services/Posts/reading/postFields'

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
  receivedCount: number
  hasMore: boolean
}

export interface MusicDetails {
  sound?: MusicDisplayItem
  usagePosts: FeelEntry[]
  usageCount: number
}

/** The cover of a sound that has no picture. */
export const DEFAULT_MUSIC_IMAGE = `${(settings.mediaUrl || settings.baseUrl).replace(/\/$/, '')}/uploads/unnamed.png`

const SOUND_PATHS = {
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
const readText = (record: unknown, paths: FieldPaths): string =>
  paths.map((path) => textOrEmpty(readField(record, [path])).trim()).find(Boolean) ?? ''

function readOwner(sound: unknown): SoundOwner | undefined {
  const owner = readField(sound, SOUND_PATHS.owner)
  if (!isRecord(owner)) return undefined
  return {
    userId: parseId(readField(owner, PERSON_PATHS.id)),
    name: parseName(owner.name) ?? '',
    image: parseImageUrl(owner.image),
    is_verified: Boolean(owner.is_verified),
  }
}

/** Converts the server's length, such as 45, "45s" or "1:30", to seconds; 0 if there is none. */
function parseSeconds(length: unknown): number {
  const text = textOrEmpty(length).trim()
  const [, minutes, rest] = /^(\d+):(\d+)$/.exec(text) ?? []
  const seconds = minutes ? Number(minutes) * 60 + Number(rest) : Number.parseFloat(text)
  return seconds > 0 && Number.isFinite(seconds) ? seconds : 0
}

/** Parses a sound from the server or from route parameters. */
export function mapMusicItemToDisplay(
  sound: unknown,
  fallbackCover = DEFAULT_MUSIC_IMAGE,
): MusicDisplayItem {
  const { id, duration, timeFrame, status } = recordOrEmpty(sound)
  const owner = readOwner(sound)
  return {
    id: parseId(id),
    musicKey: readText(sound, SOUND_PATHS.key) || undefined,
    audio: resolveImageUrl(readText(sound, SOUND_PATHS.audio)),
    title: readText(sound, SOUND_PATHS.title),
    cover: resolveImageUrl(readText(sound, SOUND_PATHS.cover) || fallbackCover),
    timeFrame: parseId(readField(sound, SOUND_PATHS.time)) ?? '0:00',
    durationSec: parseSeconds(duration ?? timeFrame),
    artist: owner?.name ?? '',
    status: textOrEmpty(status) || undefined,
    isOriginalAudio: Boolean(readField(sound, SOUND_PATHS.isOriginal)),
    owner,
  }
}

/** Whether the service has paused the sound, so that it cannot be played or used. */
export const isPausedSound = (sound: { status?: string } | undefined): boolean =>
  sound?.status === 'PAUSED'

const LIST_PATHS = fieldPaths('responseObject.music responseObject data items tracks songs')
const NESTED_LIST_PATHS = fieldPaths('results list music')

/** The list of sounds in a response, under any of the names that the server uses. */
export function findSoundRecords(response: unknown): unknown[] {
  const payload = Array.isArray(response) ? response : readField(response, LIST_PATHS)
  const list = Array.isArray(payload) ? payload : readField(payload, NESTED_LIST_PATHS)
  return Array.isArray(list) ? list : []
}

/** Parses a list of sounds, without those that have no audio to play. */
export const parseSounds = (list: readonly unknown[]): MusicDisplayItem[] =>
  list.map((record) => mapMusicItemToDisplay(record)).filter(({ audio }) => audio)

export function mapMusicDetails(details: unknown): MusicDetails {
  const { music, usagePosts, usageCount } = recordOrEmpty(details)
  const posts = normalizeFeelsCacheEntries(usagePosts)
  return {
    sound: isRecord(music) ? mapMusicItemToDisplay(music) : undefined,
    usagePosts: posts,
    usageCount: Math.max(countOrZero(usageCount), posts.length),
  }
}
