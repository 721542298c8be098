import { appNavigationRef } from './appNavigationRef'
import type { RouteName } from './routes'

/** What guests see as well, and come back to once they have signed in. */
const PLACES: RouteName[] = ['PostDetailsScreen', 'PublicProfileScreen', 'MusicDetailsScreen']
const FORGOTTEN_AFTER_MS = 15 * 60_000

type Place = { name: RouteName; params?: object }

let kept: (Place & { since: number }) | undefined

/** Called when a guest leaves for the sign-in because something there needs one. */
export function keepPlaceOfGuest(): void {
  const routes = appNavigationRef.getRootState()?.routes ?? []
  const last = routes.findLast(({ name }) => PLACES.includes(name as RouteName))
  kept = last && { name: last.name as RouteName, params: last.params, since: Date.now() }
}

export function takePlaceOfGuest(): Place | undefined {
  const place = kept
  kept = undefined
  if (!place || Date.now() - place.since > FORGOTTEN_AFTER_MS) return undefined
  return { name: place.name, params: place.params }
}
