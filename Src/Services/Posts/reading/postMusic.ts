import { resolveImageUrl } from '@/Core/Network/baseUrls'
import { readField } from '@/Core/readers'
import { isRecord } from '@/Core/records'
import { MUSIC, PERSON } from './postFields'
import { urlAt } from './postMedia'
import type { FeedMusic } from './records'

/** Reads the sound of a video from a server post or a stored record. */
export function toFeedMusic(music: unknown): FeedMusic | undefined {
  if (!isRecord(music)) return undefined
  const { id, title, status, duration } = music as FeedMusic
  const owner = readField<NonNullable<FeedMusic['owner']>>(music, MUSIC.owner)
  return {
    id,
    musicKey: readField(music, MUSIC.key),
    title,
    audioUrl: readField(music, MUSIC.audioUrl),
    status,
    duration,
    isOriginalAudio: readField(music, MUSIC.isOriginal),
    thumbnail: urlAt(music, MUSIC.thumbnail) || undefined,
    owner: owner && {
      userId: readField(owner, PERSON.id),
      name: owner.name,
      image: resolveImageUrl(owner.image),
      is_verified: owner.is_verified,
    },
  }
}
