import { setVideoCacheSizeAsync } from 'expo-video'
import { Platform } from 'react-native'
import { phoneStorage } from '../stores/stores'

const MB = 1024 * 1024
const LIMIT = (Number(Platform.Version) > 28 ? 80 : 20) * MB
const KEY = 'videoCacheBytes'

/**
 * Otherwise videos take 1 GB of a small phone. Only possible before the first player, so the start
 * calls it; the package then remembers it.
 */
export async function limitVideoCache(): Promise<void> {
  try {
    if (phoneStorage.get(KEY) === String(LIMIT)) return
    await setVideoCacheSizeAsync(LIMIT)
    phoneStorage.set(KEY, String(LIMIT))
  } catch (error) {
    console.warn('The video cache keeps its size', error)
  }
}
