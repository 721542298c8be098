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
  /** Where it is played from; a caller may put a local file in its place. */
  audio: string
  /** Empty for a sound without a name: screens then say so in their own language. */
  title: string
  cover: string
  /** Its length as the server writes it, or in seconds. */
  timeFrame: string | number
  /** 0 when it is not known. */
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
  /** How many the server sent, with those that cannot be played: the next page begins after them. */
  received: number
  hasMore: boolean
}

export interface MusicDetails {
  sound?: MusicDisplayItem
  usagePosts: FeelEntry[]
  usageCount: number
}

/** The picture of a sound that has none. */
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

/** The first of these that says something: the server sends empty texts for what it does not have. */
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

/** A length as the server writes it: a number of seconds, "45s" or "1:30". */
function secondsIn(length: unknown): number {
  const text = textOf(length).trim()
  const [, minutes, rest] = /^(\d+):(\d+)$/.exec(text) ?? []
  const seconds = minutes ? Number(minutes) * 60 + Number(rest) : Number.parseFloat(text)
  return seconds > 0 && Number.isFinite(seconds) ? seconds : 0
}

/** A sound from the server, from a post or from the parameters of a screen. */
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

/** A sound that the service has taken out of use: to be seen, but neither heard nor used. */
export const isPausedSound = (sound: { status?: string } | undefined): boolean =>
  sound?.status === 'PAUSED'

const LISTS = fieldPaths('responseObject.music responseObject data items tracks songs')
const NESTED = fieldPaths('results list music')

/** The entries of a reply, wherever the server has put them. */
export function tracksIn(reply: unknown): unknown[] {
  const found = Array.isArray(reply) ? reply : first(reply, LISTS)
  const list = Array.isArray(found) ? found : first(found, NESTED)
  return Array.isArray(list) ? list : []
}

/** Only what can be played: the rest is of no use in a list of sounds. */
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
