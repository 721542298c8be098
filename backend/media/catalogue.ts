import type { Size } from './sizes'

/** The photos in `files/photos`, with their sizes. */
const photoSizes = {
  'river-boats': [1440, 960],
  'monsoon-street': [1080, 1350],
  'tea-garden': [1440, 960],
  'coxs-bazar': [2000, 800],
  biryani: [1080, 1080],
  alpona: [1080, 1080],
  'ginger-cat': [1080, 1080],
  'old-town': [1080, 1440],
  'rainy-window': [1080, 1350],
  'balcony-garden': [1080, 1350],
  kites: [1080, 1350],
  'hill-sunrise': [1080, 1440],
  'selfie-farzana': [1080, 1440],
  'selfie-tanvir': [1080, 1440],
  'night-lake': [1080, 1920],
  cricket: [1440, 1080],
  'mustard-field': [1440, 960],
  sundarbans: [1600, 900],
  ilish: [1440, 960],
  mangoes: [1440, 960],
  'rickshaw-art': [1080, 1080],
  kadam: [1080, 1080],
  fuchka: [1080, 1080],
  'paper-boat': [1080, 1080],
} as const

/** The videos in `files/clips`, with their sizes and lengths in seconds. */
const clipSizes = {
  'rain-rickshaw': [540, 960, 12],
  'river-evening': [960, 540, 8],
  'tea-time': [540, 960, 10],
  'kite-sky': [540, 960, 20],
  'cricket-six': [960, 540, 4],
  'cat-window': [540, 960, 6],
} as const

/** The tunes in `files/sounds`, with their lengths in seconds. */
const tuneSeconds = {
  'tin-roof': 17,
  'river-flute': 18,
  'one-string': 16,
  'first-morning': 15,
  'small-bells': 14,
  fog: 17,
  'roof-guitar': 17,
  'night-train': 16,
} as const

export type PhotoName = keyof typeof photoSizes
export type ClipName = keyof typeof clipSizes

export const photoNames = Object.keys(photoSizes) as PhotoName[]

export const photo = (name: PhotoName): Size & { url: string } => {
  const [width, height] = photoSizes[name]
  return { url: `/media/photos/${name}.jpg`, width, height }
}

export const clip = (
  name: ClipName,
): Size & { url: string; thumbnailUrl: string; seconds: number } => {
  const [width, height, seconds] = clipSizes[name]
  const basePath = `/media/clips/${name}`
  return { url: `${basePath}.mp4`, thumbnailUrl: `${basePath}.jpg`, width, height, seconds }
}

export type TuneName = keyof typeof tuneSeconds
export const tuneNames = Object.keys(tuneSeconds) as TuneName[]

export const tune = (name: TuneName): { url: string; seconds: number } => ({
  url: `/media/sounds/${name}.mp3`,
  seconds: tuneSeconds[name],
})

/** A video that is streamed as an HLS playlist. */
export const streamedClip = {
  url: '/media/playlists/hill-clouds/index.m3u8',
  thumbnailUrl: '/media/clips/hill-clouds.jpg',
  width: 540,
  height: 960,
  seconds: 12,
}

/** The cover of sounds without a picture of their own. */
export const soundCover = '/uploads/unnamed.png'

/** The thumbnail of all uploaded videos, as this server cannot extract one. */
export const standardThumbnailUrl = '/media/clips/still.jpg'
