import { AssetField, type AssetMetadata, MediaType, Query } from 'expo-media-library'
import { fileInfo } from '../files/files'
import { getPermissionStatus } from '../phone/permissions'
import type { PickedMedia } from '../photos/mediaPicker.types'
import type { RecentVideos } from './recentVideos.types'

export const recentVideos: RecentVideos = async (count) => {
  if ((await getPermissionStatus('videos')) !== 'granted') return []
  try {
    const assets = await new Query()
      .eq(AssetField.MEDIA_TYPE, MediaType.VIDEO)
      .orderBy({ key: AssetField.CREATION_TIME, ascending: false })
      .limit(count)
      .exeForMetadata()
    return await Promise.all(assets.map(toPickedMedia))
  } catch (error) {
    console.warn('The videos of this phone could not be read', error)
    return []
  }
}

async function toPickedMedia(video: AssetMetadata): Promise<PickedMedia> {
  const { id, filename, duration } = video
  // On Android 10 the package's URLs cover only the built-in storage, not a memory card.
  const url = id.replace('/external_primary/', '/external/')
  const info = await fileInfo(url)
  return {
    address: url,
    kind: 'video',
    name: filename ?? 'video.mp4',
    mimeType: info?.mimeType ?? 'video/mp4',
    size: info?.size ?? 0,
    // Left unknown: before Android 10 the library may swap width and height of upright videos.
    width: 0,
    height: 0,
    ...(duration && { durationSec: duration / 1000 }),
    // `Picture` can render a video, too, so the video is its own preview.
    still: url,
  }
}
