import { expectSession, sessionNumber } from '@/Core/Session/sessionNumber'
import { searchPlaces } from '@/Services/Places/places'

/** What a form holds of a place. Without coordinates it was typed, and may be none that is known. */
export interface PlaceValue {
  location?: string
  latitude?: number
  longitude?: number
  /** The address as it was chosen, before somebody wrote more behind it. */
  pickedPlace?: string
}

const pickedPlace = (location: string, latitude: number, longitude: number) => ({
  location,
  latitude,
  longitude,
  pickedPlace: location,
})

/** From a list or a map; an empty address is no place. */
export const placeAt = (latitude: number, longitude: number, location: string): PlaceValue =>
  location ? pickedPlace(location, latitude, longitude) : typedPlace('')

/**
 * The coordinates of a chosen place hold while the text still begins with it, as when somebody adds
 * a floor. Any other text is another place, and nobody must be sent to the former one.
 */
export const typedPlace = (location: string, before?: PlaceValue): PlaceValue =>
  before?.pickedPlace && location.startsWith(before.pickedPlace)
    ? { location }
    : { location, latitude: undefined, longitude: undefined, pickedPlace: undefined }

/**
 * Looks up what was typed and not chosen; nothing when there is no such place. For a form that is about to
 * go out: raises when its session has ended meanwhile.
 */
export async function settlePlace({
  location = '',
  latitude,
  longitude,
}: PlaceValue): Promise<Required<PlaceValue> | undefined> {
  if (!location.trim()) return undefined
  if (latitude !== undefined && longitude !== undefined) {
    return pickedPlace(location, latitude, longitude)
  }
  const session = sessionNumber()
  const [found] = await searchPlaces(location).catch(() => [])
  expectSession(session)
  return found && pickedPlace(found.address, found.lat, found.lng)
}
