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
  popupId?: string
}

const STORAGE_KEY = 'notices'
const POPUP_MS = 5000

let tray: Tray = { entries: readStored() }
let popupTimer: ReturnType<typeof setTimeout> | undefined
const listeners = createListeners()
const pressListeners = createListeners<TrayEntry>()

function readStored(): TrayEntry[] {
  return JSON.parse(phoneStorage.get(STORAGE_KEY) ?? '[]')
}

function setTray(next: Tray) {
  tray = next
  phoneStorage.set(STORAGE_KEY, JSON.stringify(next.entries))
  listeners.notify()
}

export function trayState(): Tray {
  return tray
}

export const watchTray = listeners.add

export function addToTray(entry: TrayEntry, asPopup: boolean): void {
  const { id } = entry.notice
  const isUpdate = tray.entries.some(({ notice }) => notice.id === id)
  const entries = isUpdate
    ? tray.entries.map((previous) => (previous.notice.id === id ? entry : previous))
    : [entry, ...tray.entries]
  const showsPopup = asPopup && !(isUpdate && entry.notice.alertOnce)
  if (showsPopup) {
    clearTimeout(popupTimer)
    // Without `popupId` the popup closes.
    popupTimer = setTimeout(() => setTray({ entries: tray.entries }), POPUP_MS)
  }
  setTray({ entries, popupId: showsPopup ? id : tray.popupId })
}

export function removeFromTray(shouldRemove: (entry: TrayEntry) => boolean): void {
  const entries = tray.entries.filter((entry) => !shouldRemove(entry))
  if (entries.length < tray.entries.length) setTray({ ...tray, entries })
}

export function pressInTray(entry: TrayEntry): void {
  removeAfterPress(entry)
  returnToApp()
  pressListeners.notify(entry)
}

export const onTrayPress = pressListeners.add

function removeAfterPress({ notice }: TrayEntry) {
  if (notice.removeOnPress !== false) removeFromTray((entry) => entry.notice.id === notice.id)
}

let launchEntry: TrayEntry | null | undefined

/** The entry whose press started the app. */
export function getLaunchEntry(): TrayEntry | null {
  if (launchEntry === undefined) {
    const id = launchCause().notification
    launchEntry = tray.entries.find(({ notice }) => notice.id === id) ?? null
    if (launchEntry) removeAfterPress(launchEntry)
  }
  return launchEntry
}

addToPhone({ notices: () => tray.entries.map(({ notice }) => notice) })
