import { useSyncExternalStore } from 'react'
import { currentUserId } from '@/Core/Session/currentUserId'
import { phoneStorage } from '@/Platform/stores/stores'

export interface Place {
  lat: number
  lng: number
  address: string
}

interface AppLocation extends Place {
  /** The id of the person who chose the location: another person may be signed in by now. */
  chooserId: string
  /** Throws if the phone's storage is full. */
  setLocation(lat: number, lng: number, address: string): void
}

/** The location to use if none was chosen, or if the phone cannot be located. */
export const DHAKA: Place = { lat: 23.8103, lng: 90.4125, address: 'Dhaka, Bangladesh' }

const KEYS = {
  address: 'app.selectedLocation',
  lat: 'app.selectedLocationLat',
  lng: 'app.selectedLocationLng',
  chooserId: 'app.selectedLocationBy',
}

function setLocation(lat: number, lng: number, address: string): void {
  phoneStorage.set(KEYS.address, address)
  phoneStorage.set(KEYS.lat, String(lat))
  phoneStorage.set(KEYS.lng, String(lng))
  phoneStorage.set(KEYS.chooserId, currentUserId())
}

function readDegrees(key: string, fallback: number): number {
  const stored = Number.parseFloat(phoneStorage.get(key) ?? '')
  return Number.isFinite(stored) ? stored : fallback
}

function readLocation(): AppLocation {
  try {
    return {
      lat: readDegrees(KEYS.lat, DHAKA.lat),
      lng: readDegrees(KEYS.lng, DHAKA.lng),
      address: phoneStorage.get(KEYS.address) || DHAKA.address,
      chooserId: phoneStorage.get(KEYS.chooserId) ?? '',
      setLocation,
    }
  } catch (error) {
    console.warn('The chosen place could not be read', error)
    return { ...DHAKA, chooserId: '', setLocation }
  }
}

let cached: AppLocation | undefined

/** Reads the location without a hook. Returns the same object until the location changes. */
export function appLocation(): AppLocation {
  cached ??= readLocation()
  return cached
}

const keys = Object.values(KEYS)
// Clears the cached location on a change. Registered first, so that screens then read the new one.
for (const key of keys) {
  phoneStorage.onChange(key, () => {
    cached = undefined
  })
}

function subscribe(listener: () => void): () => void {
  const unsubscribers = keys.map((key) => phoneStorage.onChange(key, listener))
  return () => {
    for (const unsubscribe of unsubscribers) unsubscribe()
  }
}

/** The location chosen for the whole app; by default Dhaka. It is kept after a sign-out. */
export function useAppLocation(): AppLocation {
  return useSyncExternalStore(subscribe, appLocation)
}
