import { keptAddress } from '../frame/addresses'
import type { Call } from '../frame/call'
import { Records } from '../frame/records'
import { soundCover, tune } from '../media/catalogue'
import { postsOf } from '../posts/posts'
import { peopleOf } from '../world/people'
import { type World, worldPart } from '../world/world'
import { originalSound, pausedSound, soundSketches } from './seedSounds'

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

export const soundsOf = worldPart(() => {
  const sounds = new Records<Sound>('sound', ({ music_id }) => [music_id])
  soundSketches.forEach((sketch, index) => {
    const { url, seconds } = tune(sketch.tune)
    sounds.add({
      id: index + 1,
      music_id: `so-${index + 1}`,
      title: sketch.title,
      url,
      seconds,
      status: sketch === pausedSound ? 'PAUSED' : 'ACTIVE',
      is_original_audio: sketch === originalSound,
      owner: sketch.by,
      claims: [],
    })
  })
  return sounds
})

/** The sound that was chosen for a new post, sent as `musicId` or as a URL in `addressField`. */
export function namedSound(call: Call, addressField: string): Sound | undefined {
  const id = call.text('musicId')
  if (id) return soundsOf(call.world).get(id)
  const address = keptAddress(call.text(addressField) ?? '')
  return soundsOf(call.world).first(({ url }) => url === address)
}

const inMinutes = (seconds: number) =>
  `${Math.floor(seconds / 60)}:${String(seconds % 60).padStart(2, '0')}`

export function showSound(world: World, sound: Sound) {
  const { id, music_id, title, url, seconds, status, is_original_audio } = sound
  const owner = peopleOf(world).find(sound.owner)
  // An original sound was recorded with a video of its owner: use that video's thumbnail.
  const source = is_original_audio
    ? postsOf(world).first(({ music, author }) => music === id && author === sound.owner)
    : undefined
  return {
    id,
    music_id,
    title,
    audio: url,
    audio_url: url,
    duration: seconds,
    timeFrame: inMinutes(seconds),
    status,
    is_original_audio,
    thumbnail: source?.media[0]?.still ?? soundCover,
    user: owner && {
      user_id: owner.user_id,
      name: owner.name,
      image: owner.image,
      is_verified: owner.is_verified,
    },
    sourcePost: source && {
      thumbnail_url: source.media[0]?.still,
      media_url: source.media[0]?.url,
      content: source.content,
    },
  }
}
