import { createListeners } from '@/Platform/listeners'
import { addToPhone } from '../phone/phone'
import type { AppState, AppStates } from './appState.types'

export type { AppState } from './appState.types'

const listeners = createListeners<AppState>()
let state: AppState = document.visibilityState === 'hidden' ? 'background' : 'active'

function setState(next: AppState) {
  if (next === state) return
  state = next
  listeners.notify(next)
}

document.addEventListener('visibilitychange', () =>
  setState(document.visibilityState === 'hidden' ? 'background' : 'active'),
)
addToPhone({ state: setState })

export const appState: AppStates['appState'] = () => state

export const onAppState: AppStates['onAppState'] = listeners.add

let hasLeft = false

/** Shows the imitated home screen until the person returns to the app. */
export const leaveApp: AppStates['leaveApp'] = () => {
  hasLeft = true
  setState('background')
}

export function returnToApp(): void {
  hasLeft = false
  setState('active')
}

export function isHomeScreenVisible(): boolean {
  return hasLeft && state !== 'active'
}

export const onUncaughtError: AppStates['onUncaughtError'] = (log) => {
  window.addEventListener('error', (event) => log(event.error ?? event.message, true))
  window.addEventListener('unhandledrejection', (event) => log(event.reason, false))
}

const FADE_MS = 200

export const hideSplash: AppStates['hideSplash'] = () => {
  const splash = document.getElementById('splash')
  if (!splash) return
  splash.style.transition = `opacity ${FADE_MS}ms`
  splash.style.opacity = '0'
  splash.style.pointerEvents = 'none'
  setTimeout(() => splash.remove(), FADE_MS)
}
