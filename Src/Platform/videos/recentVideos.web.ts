import { downloadFile, fileInfo } from '../files/files'
import { permission } from '../phone/permissions'
import type { PickedMedia } from '../photos/mediaPicker.types'
import type { RecentVideos } from './recentVideos.types'
import { videoFacts, videoStill } from './videoFacts'

/** Videos from the local back end, in place of those that a phone has filmed. */
const CLIPS = ['rain-rickshaw', 'kite-sky', 'tea-time']
let filmed: Promise<PickedMedia[]> | undefined

export const recentVideos: RecentVideos = async (count) => {
  if ((await permission('videos')) !== 'granted') return []
  filmed ??= Promise.all(CLIPS.map(load)).catch((error) => {
    console.warn('The videos of this phone could not be read', error)
    filmed = undefined
    return []
  })
  return (await filmed).slice(0, count)
}

async function load(clip: string): Promise<PickedMedia> {
  const server = process.env.EXPO_PUBLIC_BASE_URL || location.origin
  const name = `${clip}.mp4`
  const address = await downloadFile(new URL(`/media/clips/${name}`, server).href, name)
  const [info, facts, still] = await Promise.all([
    fileInfo(address),
    videoFacts(address),
    videoStill(address),
  ])
  if (!facts) throw new Error(`${name} is no video`)
  return {
    address,
    kind: 'video',
    name,
    mimeType: 'video/mp4',
    size: info?.size ?? 0,
    ...facts,
    ...(still && { still }),
  }
}
