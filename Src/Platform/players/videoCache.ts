import { setVideoCacheSizeAsync } from 'expo-video'
import { Platform } from 'react-native'
import { phoneStorage } from '../stores/stores'

const MB = 1024 * 1024
const LIMIT = (Number(Platform.Version) > 28 ? 80 : 20) * MB
const LIMIT_KEY = 'videoCacheBytes'

/**
 * Limits the cache of videos, which by default takes up to 1 GB. Possible only while no player
 * exists, so it is called when the app starts. The package stores the limit, so set it only once.
 */
export async function limitVideoCache(): Promise<void> {
  try {
    if (phoneStorage.get(LIMIT_KEY) === String(LIMIT)) return
    await setVideoCacheSizeAsync(LIMIT)
    phoneStorage.set(LIMIT_KEY, String(LIMIT))
  } catch (error) {
    console.warn('The video cache keeps its size', error)
  }
}
