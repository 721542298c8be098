import { setVideoCacheSizeAsync } from 'expo-video'
import type { SetVideoCache } from './videoCache.types'

export const setVideoCache: SetVideoCache = async (bytes) => {
  await setVideoCacheSizeAsync(bytes).catch((error) => {
    console.warn('The video cache keeps its size', error)
  })
}
