import { isRecord } from '@/Core/records'
import { phoneStorage } from '@/Platform/stores/stores'
import { appNavigationRef } from './appNavigationRef'
import type { RouteName } from './routes'

/** Screens that guests return to after signing in. Their parameters get stored: no secrets. */
const PUBLIC_SCREENS: RouteName[] = [
  'PostDetailsScreen',
  'PublicProfileScreen',
  'MusicDetailsScreen',
]
/** An hour: signing up includes waiting for a code and filling in a form. */
const MAX_AGE_MS = 60 * 60_000
/** In storage, as the phone may kill the app while the guest looks up the sign-in code. */
const STORAGE_KEY = 'placeOfGuest'

type GuestRoute = { name: RouteName; params?: object }

/** Stores the public screen that a guest has open, if any, to return there after the sign-in. */
export function storeGuestRoute(): void {
  const routes = appNavigationRef.getRootState()?.routes ?? []
  const publicRoute = routes.findLast(({ name }) => PUBLIC_SCREENS.includes(name as RouteName))
  const stored = publicRoute && {
    name: publicRoute.name,
    params: publicRoute.params,
    since: Date.now(),
  }
  try {
    if (stored) phoneStorage.set(STORAGE_KEY, JSON.stringify(stored))
    else phoneStorage.remove(STORAGE_KEY)
  } catch (error) {
    console.warn('The way back to this place could not be stored', error)
  }
}

function readStored(): unknown {
  try {
    return JSON.parse(phoneStorage.get(STORAGE_KEY) ?? 'null')
  } catch (error) {
    console.warn('The way back could not be read', error)
    return undefined
  }
}

export function takeGuestRoute(): GuestRoute | undefined {
  const stored = readStored()
  if (!isRecord(stored)) return undefined
  phoneStorage.remove(STORAGE_KEY)
  if (Date.now() - Number(stored.since) > MAX_AGE_MS) return undefined
  return { name: stored.name as RouteName, params: stored.params as object | undefined }
}
