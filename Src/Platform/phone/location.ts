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
  let timer: ReturnType<typeof setTimeout> | undefined
  const timeout = new Promise<never>((_, reject) => {
    timer = setTimeout(() => reject(new Error('Time ran out')), timeoutMs)
  })
  try {
    return await Promise.race([locate(maxAgeMs), timeout])
  } catch (cause) {
    throw new PlatformError('failed', 'Your place could not be found.', { cause })
  } finally {
    clearTimeout(timer)
  }
}

async function locate(maxAge: number): Promise<Position> {
  const lastKnown = maxAge > 0 ? await getLastKnownPositionAsync({ maxAge }) : null
  const { coords } = lastKnown ?? (await getCurrentPositionAsync({ accuracy: Accuracy.High }))
  return { latitude: coords.latitude, longitude: coords.longitude }
}
