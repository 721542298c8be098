import type { AddToPhone, LaunchCause, Phone } from './phone.types'

declare global {
  interface Window {
    phone?: Partial<Phone>
  }
}

export const addToPhone: AddToPhone = (entries) => {
  window.phone = Object.assign(window.phone ?? {}, entries)
}

const STORAGE_KEY = 'tarnivel-launch'
let cause: LaunchCause | undefined

/** What started the app. Returns the same until the next start. */
export function launchCause(): LaunchCause {
  if (!cause) {
    cause = JSON.parse(sessionStorage.getItem(STORAGE_KEY) ?? '{}') as LaunchCause
    sessionStorage.removeItem(STORAGE_KEY)
  }
  return cause
}

addToPhone({
  relaunch(by = {}) {
    sessionStorage.setItem(STORAGE_KEY, JSON.stringify(by))
    location.reload()
  },
})
