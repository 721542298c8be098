import { Linking } from 'react-native'
import type { Links } from './links.types'
import { toSafeLink } from './toSafeLink'

export const launchLink: Links['launchLink'] = () => Linking.getInitialURL().catch(() => null)

export const onLink: Links['onLink'] = (listener) => {
  const subscription = Linking.addEventListener('url', ({ url }) => listener(url))
  return () => subscription.remove()
}

export const openExternalLink: Links['openExternalLink'] = async (url) => {
  const safeUrl = toSafeLink(url)
  if (!safeUrl) return false
  try {
    // No `canOpenURL` first: it returns `false` for URL schemes that the manifest does not list.
    await Linking.openURL(safeUrl)
    return true
  } catch {
    return false
  }
}

export const openAppSettings: Links['openAppSettings'] = () => Linking.openSettings()
