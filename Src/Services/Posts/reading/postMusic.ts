import { resolveImageUrl } from '@/Core/Network/baseUrls'
import { readField } from '@/Core/parsers'
import { isRecord } from '@/Core/records'
import { MUSIC_PATHS, PERSON_PATHS } from './postFields'
import { readUrl } from './postMedia'
import type { FeedMusic } from './records'

/** Reads the music of a video from a server post or a stored record. */
export function toFeedMusic(music: unknown): FeedMusic | undefined {
  if (!isRecord(music)) return undefined
  const { id, title, status, duration } = music as FeedMusic
  const owner = readField<NonNullable<FeedMusic['owner']>>(music, MUSIC_PATHS.owner)
  return {
    id,
    musicKey: readField(music, MUSIC_PATHS.key),
    title,
    audioUrl: readField(music, MUSIC_PATHS.audioUrl),
    status,
    duration,
    isOriginalAudio: readField(music, MUSIC_PATHS.isOriginal),
    thumbnail: readUrl(music, MUSIC_PATHS.thumbnail) || undefined,
    owner: owner && {
      userId: readField(owner, PERSON_PATHS.id),
      name: owner.name,
      image: resolveImageUrl(owner.image),
      is_verified: owner.is_verified,
    },
  }
}
