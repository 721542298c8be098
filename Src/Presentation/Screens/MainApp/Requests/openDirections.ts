import { settings } from '@/Core/settings'
import { showAlert } from '@/Platform/dialogs/alert'
import { openExternalLink } from '@/Platform/otherApps/links'
import { translator } from '@/Presentation/Translations/translator'

/** The place of a request: coordinates, or only a text. */
export interface RequestPlace {
  location?: string
  latitude?: number
  longitude?: number
}

const isNumber = (value: unknown) => typeof value === 'number' && Number.isFinite(value)

export const destinationOf = ({ location, latitude, longitude }: RequestPlace): string =>
  isNumber(latitude) && isNumber(longitude)
    ? `${latitude},${longitude}`
    : encodeURIComponent(location?.trim() ?? '')

/** Opens directions to the place in a maps app or the browser. */
export async function openDirections(place: RequestPlace): Promise<void> {
  const t = translator.getT()
  const title = t('createPost.specialPost.directionsUnavailable')
  const destination = destinationOf(place)
  if (!destination) return showAlert(title, t('createPost.specialPost.noLocationYet'))
  const url = `${settings.mapsUrl}/maps/dir/?api=1&destination=${destination}`
  if (!(await openExternalLink(url))) await showAlert(title, t('createPost.specialPost.noMapsHere'))
}
