import { AssetField, type AssetMetadata, MediaType, Query } from 'expo-media-library'
import { fileInfo } from '../files/files'
import { permission } from '../phone/permissions'
import type { PickedMedia } from '../photos/mediaPicker.types'
import { pictureSize } from '../photos/pictures'
import type { RecentVideos } from './recentVideos.types'
import { videoStill } from './videoFacts'

export const recentVideos: RecentVideos = async (count) => {
  if ((await permission('videos')) !== 'granted') return []
  try {
    const found = await new Query()
      .eq(AssetField.MEDIA_TYPE, MediaType.VIDEO)
      .orderBy({ key: AssetField.CREATION_TIME, ascending: false })
      .limit(count)
      .exeForMetadata()
    return await Promise.all(found.map(mediaOf))
  } catch (error) {
    console.warn('The videos of this phone could not be read', error)
    return []
  }
}

async function mediaOf(video: AssetMetadata): Promise<PickedMedia> {
  const { id: address, filename, duration } = video
  const [info, still] = await Promise.all([fileInfo(address), videoStill(address)])
  // The library tells the size of a video that lies on its side.
  const seen = still ? await pictureSize(still) : null
  const [short = 0, long = 0] = [video.width ?? 0, video.height ?? 0].sort((a, b) => a - b)
  const upright = seen ? seen.height > seen.width : (video.height ?? 0) > (video.width ?? 0)
  return {
    address,
    kind: 'video',
    name: filename ?? 'video.mp4',
    mimeType: info?.mimeType ?? 'video/mp4',
    size: info?.size ?? 0,
    width: upright ? short : long,
    height: upright ? long : short,
    ...(duration && { durationSec: duration / 1000 }),
    ...(still && { still }),
  }
}
