import { Accuracy, getCurrentPositionAsync, getLastKnownPositionAsync } from 'expo-location'
import { PlatformError } from './error'
import type { CurrentPosition, Position } from './location.types'
import { askPermission } from './permissions'

export type { Position } from './location.types'

export const currentPosition: CurrentPosition = async ({
  timeoutMs = 15_000,
  maxAgeMs = 0,
} = {}) => {
  if ((await askPermission('location')) !== 'granted') {
    throw new PlatformError('refused', 'The app may not see where you are.')
  }
  let late: ReturnType<typeof setTimeout> | undefined
  const tooLate = new Promise<never>((_, reject) => {
    late = setTimeout(() => reject(new Error('Time ran out')), timeoutMs)
  })
  try {
    return await Promise.race([find(maxAgeMs), tooLate])
  } catch (cause) {
    throw new PlatformError('failed', 'Your place could not be found.', { cause })
  } finally {
    clearTimeout(late)
  }
}

async function find(maxAge: number): Promise<Position> {
  const known = maxAge > 0 ? await getLastKnownPositionAsync({ maxAge }) : null
  const { coords } = known ?? (await getCurrentPositionAsync({ accuracy: Accuracy.High }))
  return { latitude: coords.latitude, longitude: coords.longitude }
}
