import { isRecord } from '@/Core/records'
import { unsentByPlace } from '@/Core/Storage/unsent'
import type { PlaceValue } from '@/Presentation/Location/placeValue'
import type { EditForm } from './editForm'

const kept = unsentByPlace('profiles')

const UNKNOWN_PLACE = { latitude: undefined, longitude: undefined, pickedPlace: undefined }

/** What was changed and not saved, also after the phone has ended the app, as it may do while one picks a photo. */
export function readKeptEdits(profile: string): Partial<EditForm> {
  const edits = kept.read(profile)
  if (!isRecord(edits)) return {}
  // A typed place has no coordinates: those of the former one must not take their place.
  return 'location' in edits ? { ...UNKNOWN_PLACE, ...edits } : edits
}

/** `place`: where the location lies that the form shows. */
export function keepEdits(profile: string, edits: Partial<EditForm>, place: PlaceValue): void {
  kept.keep(profile, 'location' in edits ? { ...edits, ...place } : edits)
}

/** They were saved or thrown away. */
export const forgetEdits = (profile: string): void => kept.keep(profile, undefined)
