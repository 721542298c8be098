import { createListeners } from '@/Platform/listeners'
import { addToPhone } from '../phone/phone'
import type { AppState, AppStates } from './appState.types'

export type { AppState } from './appState.types'

const listeners = createListeners<AppState>()
let state: AppState = document.visibilityState === 'hidden' ? 'background' : 'active'

function change(next: AppState) {
  if (next === state) return
  state = next
  listeners.notify(next)
}

document.addEventListener('visibilitychange', () =>
  change(document.visibilityState === 'hidden' ? 'background' : 'active'),
)
addToPhone({ state: change })

export const appState: AppStates['appState'] = () => state

export const onAppState: AppStates['onAppState'] = listeners.add

let left = false

/** Shows the imitated home screen until the person returns to the app. */
export const leaveApp: AppStates['leaveApp'] = () => {
  left = true
  change('background')
}

export function returnToApp(): void {
  left = false
  change('active')
}

export function isAtHome(): boolean {
  return left && state !== 'active'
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
