import { isRecord } from '@/Core/records'
import { phoneStorage } from '@/Platform/stores/stores'
import { appNavigationRef } from './appNavigationRef'
import type { RouteName } from './routes'

/** Screens that guests return to after signing in. Their parameters get stored: no secrets. */
const PLACES: RouteName[] = ['PostDetailsScreen', 'PublicProfileScreen', 'MusicDetailsScreen']
/** An hour: signing up includes waiting for a code and filling in a form. */
const FORGOTTEN_AFTER_MS = 60 * 60_000
/** In storage, as the phone may kill the app while the guest looks up the sign-in code. */
const STORED_AS = 'placeOfGuest'

type Place = { name: RouteName; params?: object }

/** Stores the public screen that a guest has open, if any, to return there after the sign-in. */
export function keepPlaceOfGuest(): void {
  const routes = appNavigationRef.getRootState()?.routes ?? []
  const last = routes.findLast(({ name }) => PLACES.includes(name as RouteName))
  const place = last && { name: last.name, params: last.params, since: Date.now() }
  try {
    if (place) phoneStorage.set(STORED_AS, JSON.stringify(place))
    else phoneStorage.remove(STORED_AS)
  } catch (error) {
    console.warn('The way back to this place could not be stored', error)
  }
}

function readPlace(): unknown {
  try {
    return JSON.parse(phoneStorage.get(STORED_AS) ?? 'null')
  } catch (error) {
    console.warn('The way back could not be read', error)
    return undefined
  }
}

export function takePlaceOfGuest(): Place | undefined {
  const place = readPlace()
  if (!isRecord(place)) return undefined
  phoneStorage.remove(STORED_AS)
  if (Date.now() - Number(place.since) > FORGOTTEN_AFTER_MS) return undefined
  return { name: place.name as RouteName, params: place.params as object | undefined }
}
