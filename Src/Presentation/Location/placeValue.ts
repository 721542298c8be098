import { sessionNumber, throwIfSessionEnded } from '@/Core/Session/sessionNumber'
import { searchPlaces } from '@/Services/Places/places'

/** A place in a form. Without coordinates it was only typed, and may not exist. */
export interface PlaceValue {
  location?: string
  latitude?: number
  longitude?: number
  /** The address as it was chosen, before the person added anything to it. */
  pickedPlace?: string
}

const toPickedPlace = (location: string, latitude: number, longitude: number) => ({
  location,
  latitude,
  longitude,
  pickedPlace: location,
})

/** A place chosen from a list or a map; an empty address clears the place. */
export const placeAt = (latitude: number, longitude: number, location: string): PlaceValue =>
  location ? toPickedPlace(location, latitude, longitude) : typedPlace('')

/**
 * The changes for a typed text, to be merged into the place: a text that continues the chosen
 * address, as when somebody adds a floor, keeps its coordinates. Any other text clears them.
 */
export const typedPlace = (location: string, previous?: PlaceValue): PlaceValue =>
  previous?.pickedPlace && location.startsWith(previous.pickedPlace)
    ? { location }
    : { location, latitude: undefined, longitude: undefined, pickedPlace: undefined }

/**
 * Completes a place before its form is sent: one that was typed but not chosen is looked up.
 * `undefined` if it is empty or not found. Throws if the session has ended meanwhile.
 */
export async function completePlace({
  location = '',
  latitude,
  longitude,
}: PlaceValue): Promise<Required<PlaceValue> | undefined> {
  if (!location.trim()) return undefined
  if (latitude !== undefined && longitude !== undefined) {
    return toPickedPlace(location, latitude, longitude)
  }
  const session = sessionNumber()
  const [match] = await searchPlaces(location).catch(() => [])
  throwIfSessionEnded(session)
  return match && toPickedPlace(match.address, match.lat, match.lng)
}
