import { createListeners } from '@/Platform/listeners'
import { addToPhone, launchCause } from '../phone/phone.web'
import type { Links } from './links.types'
import { outsideAddress } from './outsideAddress'

const listeners = createListeners<string>()
const opened: string[] = []

addToPhone({
  opened,
  link(address) {
    listeners.notify(address)
  },
})

export const launchLink: Links['launchLink'] = async () =>
  launchCause().link ?? (location.pathname.length > 1 ? location.href : null)

export const onLink: Links['onLink'] = listeners.add

export const openOutside: Links['openOutside'] = async (address) => {
  const safe = outsideAddress(address)
  if (!safe) return false
  opened.push(safe)
  window.open(safe, '_blank', 'noopener,noreferrer')
  return true
}

export const openAppSettings: Links['openAppSettings'] = async () => {
  opened.push('settings')
}
