import { PlatformError } from './error'
import type { CurrentPosition } from './location.types'
import { askPermission } from './permissions'

export type { Position } from './location.types'

export const currentPosition: CurrentPosition = async ({
  timeoutMs = 15_000,
  maxAgeMs = 0,
} = {}) => {
  const refusedError = () => new PlatformError('refused', 'The app may not see where you are.')
  if ((await askPermission('location')) !== 'granted') throw refusedError()
  return new Promise((resolve, reject) => {
    navigator.geolocation.getCurrentPosition(
      ({ coords }) => resolve({ latitude: coords.latitude, longitude: coords.longitude }),
      (error) => {
        if (error.code === error.PERMISSION_DENIED) reject(refusedError())
        else reject(new PlatformError('failed', 'Your place could not be found.'))
      },
      { enableHighAccuracy: true, timeout: timeoutMs, maximumAge: maxAgeMs },
    )
  })
}
