import type { AddToPhone, LaunchCause, Phone } from './phone.types'

declare global {
  interface Window {
    phone?: Partial<Phone>
  }
}

export const addToPhone: AddToPhone = (entries) => {
  window.phone = Object.assign(window.phone ?? {}, entries)
}

const CAUSE = 'tarnivel-launch'
let cause: LaunchCause | undefined

/** What started the app. Returns the same until the next start. */
export function launchCause(): LaunchCause {
  if (!cause) {
    cause = JSON.parse(sessionStorage.getItem(CAUSE) ?? '{}') as LaunchCause
    sessionStorage.removeItem(CAUSE)
  }
  return cause
}

addToPhone({
  relaunch(by = {}) {
    sessionStorage.setItem(CAUSE, JSON.stringify(by))
    location.reload()
  },
})
