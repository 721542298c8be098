/*
 * Keeps the sounds of each server state and turns them into the records that the app gets. They
 * are created from the sample list, where the position gives both ids. New posts find their sound
 * here by id or address, and serializing looks up the owner and, for an original sound, the video
 * it was recorded with.
 */
import type { Call } from '../frame/call'
import { Records } from '../frame/records'
import { toStoredUrl } from '../frame/urls'
import { soundCover, tune } from '../media/catalogue'
import { postsOf } from '../posts/posts'
import { peopleOf } from '../state/people'
import { defineData, type ServerState } from '../state/serverState'
import { originalSound, pausedSound, sampleSounds } from './seedSounds'

type Sound = {
  id: number
  music_id: string
  title: string
  url: string
  seconds: number
  status: 'ACTIVE' | 'PAUSED'
  is_original_audio: boolean
  owner?: number
  claims: { by: number; reason: string; description?: string; contactInfo?: string }[]
}

export const soundsOf = defineData(() => {
  // The second argument adds "so-1" as another key, so a sound is found by that as well as by its
  // number.
  const sounds = new Records<Sound>('sound', ({ music_id }) => [music_id])
  sampleSounds.forEach((sample, index) => {
    const { url, seconds } = tune(sample.tune)
    sounds.add({
      id: index + 1,
      music_id: `so-${index + 1}`,
      title: sample.title,
      url,
      seconds,
      status: sample === pausedSound ? 'PAUSED' : 'ACTIVE',
      is_original_audio: sample === originalSound,
      owner: sample.by,
      claims: [],
    })
  })
  return sounds
})

/** The sound that was chosen for a new post, sent as `musicId` or as a URL in `urlField`. */
export function findChosenSound(call: Call, urlField: string): Sound | undefined {
  // An id wins over an address when both are sent.
  const id = call.text('musicId')
  if (id) return soundsOf(call.state).get(id)
  // Replies carry full addresses while records keep the stored form, so the sent one is converted
  // before comparing. If several sounds share a tune, the first one is taken.
  const storedUrl = toStoredUrl(call.text(urlField) ?? '')
  return soundsOf(call.state).findFirst(({ url }) => url === storedUrl)
}

/**
 * The seconds are padded to two digits: 125 becomes "2:05".
 */
const formatDuration = (seconds: number) =>
  `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`

export function serializeSound(state: ServerState, sound: Sound) {
  // Claims are left out on purpose of the copied fields, so they do not reach the reply.
  const { id, music_id, title, url, seconds, status, is_original_audio } = sound
  const owner = peopleOf(state).find(sound.owner)
  // An original sound was recorded with a video of its owner: use that video's thumbnail.
  const sourcePost = is_original_audio
    ? postsOf(state).findFirst(({ music, author }) => music === id && author === sound.owner)
    : undefined
  return {
    id,
    music_id,
    title,
    audio: url,
    audio_url: url,
    duration: seconds,
    timeFrame: formatDuration(seconds),
    status,
    is_original_audio,
    thumbnail: sourcePost?.media[0]?.thumbnailUrl ?? soundCover,
    user: owner && {
      user_id: owner.user_id,
      name: owner.name,
      image: owner.image,
      is_verified: owner.is_verified,
    },
    sourcePost: sourcePost && {
      thumbnail_url: sourcePost.media[0]?.thumbnailUrl,
      media_url: sourcePost.media[0]?.url,
      content: sourcePost.content,
    },
  }
}
