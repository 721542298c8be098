import { createListeners } from '@/Platform/listeners'
import { returnToApp } from '../frame/appState.web'
import { addToPhone, launchCause } from '../phone/phone.web'
import { phoneStorage } from '../stores/stores'
import type { ShownNotice } from './notices.types'
import type { PushMessage } from './push.types'

/** An entry of the browser build's notification tray, which survives a restart of the app. */
export interface TrayEntry {
  notice: ShownNotice
  /** Set for a push message that the phone shows by itself. */
  push?: PushMessage
}

interface Tray {
  /** Newest first. */
  entries: readonly TrayEntry[]
  /** Id of the notification that is shown over the app for a moment. */
  popped?: string
}

const STORED = 'notices'
const POPPED_MS = 5000

let tray: Tray = { entries: stored() }
let ending: ReturnType<typeof setTimeout> | undefined
const watchers = createListeners()
const pressListeners = createListeners<TrayEntry>()

function stored(): TrayEntry[] {
  return JSON.parse(phoneStorage.get(STORED) ?? '[]')
}

function change(next: Tray) {
  tray = next
  phoneStorage.set(STORED, JSON.stringify(next.entries))
  watchers.notify()
}

export function trayState(): Tray {
  return tray
}

export const watchTray = watchers.add

export function addToTray(entry: TrayEntry, pop: boolean): void {
  const { id } = entry.notice
  const known = tray.entries.some(({ notice }) => notice.id === id)
  const entries = known
    ? tray.entries.map((shown) => (shown.notice.id === id ? entry : shown))
    : [entry, ...tray.entries]
  const pops = pop && !(known && entry.notice.alertOnce)
  if (pops) {
    clearTimeout(ending)
    ending = setTimeout(() => change({ entries: tray.entries }), POPPED_MS)
  }
  change({ entries, popped: pops ? id : tray.popped })
}

export function removeFromTray(isGone: (entry: TrayEntry) => boolean): void {
  const entries = tray.entries.filter((entry) => !isGone(entry))
  if (entries.length < tray.entries.length) change({ ...tray, entries })
}

export function pressInTray(entry: TrayEntry): void {
  taken(entry)
  returnToApp()
  pressListeners.notify(entry)
}

export const onTrayPress = pressListeners.add

function taken({ notice }: TrayEntry) {
  if (notice.removeOnPress !== false) removeFromTray((entry) => entry.notice.id === notice.id)
}

let launchEntry: TrayEntry | null | undefined

/** The entry whose press started the app. */
export function launchedBy(): TrayEntry | null {
  if (launchEntry === undefined) {
    const id = launchCause().notification
    launchEntry = tray.entries.find(({ notice }) => notice.id === id) ?? null
    if (launchEntry) taken(launchEntry)
  }
  return launchEntry
}

addToPhone({ notices: () => tray.entries.map(({ notice }) => notice) })
