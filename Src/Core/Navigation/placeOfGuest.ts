import { isRecord } from '@/Core/records'
import { phoneStorage } from '@/Platform/stores/stores'
import { appNavigationRef } from './appNavigationRef'
import type { RouteName } from './routes'

/** What guests see as well, and come back to once they are in. Their parameters hold no secrets. */
const PLACES: RouteName[] = ['PostDetailsScreen', 'PublicProfileScreen', 'MusicDetailsScreen']
/** Whoever joins has a code to wait for and a form to fill in. */
const FORGOTTEN_AFTER_MS = 60 * 60_000
/** On the phone: it may end the app while the person looks for the code. */
const STORED_AS = 'placeOfGuest'

type Place = { name: RouteName; params?: object }

/** Called when a guest has followed a link, or leaves for the login because something needs one. */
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
