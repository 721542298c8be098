import { createListeners } from '@/Platform/listeners'
import { addToPhone, launchCause } from '../phone/phone.web'
import type { Links } from './links.types'
import { toSafeLink } from './toSafeLink'

const listeners = createListeners<string>()
const opened: string[] = []

addToPhone({
  opened,
  link(url) {
    listeners.notify(url)
  },
})

export const launchLink: Links['launchLink'] = async () =>
  launchCause().link ?? (location.pathname.length > 1 ? location.href : null)

export const onLink: Links['onLink'] = listeners.add

export const openExternalLink: Links['openExternalLink'] = async (url) => {
  const safeUrl = toSafeLink(url)
  if (!safeUrl) return false
  opened.push(safeUrl)
  window.open(safeUrl, '_blank', 'noopener,noreferrer')
  return true
}

export const openAppSettings: Links['openAppSettings'] = async () => {
  opened.push('settings')
}
