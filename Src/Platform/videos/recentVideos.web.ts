import { downloadFile, fileInfo } from '../files/files'
import { getPermissionStatus } from '../phone/permissions'
import type { PickedMedia } from '../photos/mediaPicker.types'
import type { RecentVideos } from './recentVideos.types'
import { readVideoInfo, saveVideoFrame } from './videoFacts'

/** Videos from the local back end, in place of those that a phone has filmed. */
const CLIPS = ['rain-rickshaw', 'kite-sky', 'tea-time']
let clips: Promise<PickedMedia[]> | undefined

export const recentVideos: RecentVideos = async (count) => {
  if ((await getPermissionStatus('videos')) !== 'granted') return []
  clips ??= Promise.all(CLIPS.map(loadClip)).catch((error) => {
    console.warn('The videos of this phone could not be read', error)
    clips = undefined
    return []
  })
  return (await clips).slice(0, count)
}

async function loadClip(clipName: string): Promise<PickedMedia> {
  const server = process.env.EXPO_PUBLIC_BASE_URL || location.origin
  const name = `${clipName}.mp4`
  const url = await downloadFile(new URL(`/media/clips/${name}`, server).href, name)
  const [info, videoInfo, still] = await Promise.all([
    fileInfo(url),
    readVideoInfo(url),
    saveVideoFrame(url),
  ])
  if (!videoInfo) throw new Error(`${name} is no video`)
  return {
    address: url,
    kind: 'video',
    name,
    mimeType: 'video/mp4',
    size: info?.size ?? 0,
    ...videoInfo,
    ...(still && { still }),
  }
}
