import { appState } from '../frame/appState'
import { send } from '../network/http'
import { permission } from '../phone/permissions'
import { addToPhone, launchCause } from '../phone/phone.web'
import { phoneStorage } from '../stores/stores'
import type { Push, PushMessage } from './push.types'
import { addToTray, launchedBy, onTrayPress } from './tray.web'

export type { PushMessage } from './push.types'

const TOKEN = 'push-token'
const RETRY_MS = 3000

const frontListeners = new Set<(message: PushMessage) => void>()
const openedListeners = new Set<(message: PushMessage) => void>()
const tokenListeners = new Set<(token: string) => void>()
let inBackground: ((message: PushMessage) => Promise<void>) | undefined
let stream: EventSource | undefined
let count = 0

/** The local back end plays the messaging service. */
function address(path: string): string {
  return new URL(path, process.env.EXPO_PUBLIC_BASE_URL || location.origin).href
}

async function newToken(): Promise<string | null> {
  try {
    const { text } = await send({ method: 'POST', address: address('/push/tokens') })
    const { token } = JSON.parse(text)
    phoneStorage.set(TOKEN, token)
    return token
  } catch {
    return null
  }
}

function listen(token: string) {
  stream?.close()
  const opened = new EventSource(address(`/push/stream?token=${encodeURIComponent(token)}`))
  stream = opened
  opened.onmessage = ({ data }) => void receive(JSON.parse(data))
  opened.onerror = () => {
    // A lost connection comes back by itself. Closed for good means that the service has started
    // anew and knows nobody.
    if (opened.readyState !== EventSource.CLOSED || stream !== opened) return
    setTimeout(() => void renew(), RETRY_MS)
  }
}

async function renew() {
  const token = await newToken()
  if (!token) return
  listen(token)
  for (const listener of [...tokenListeners]) listener(token)
}

async function receive(message: PushMessage) {
  if (appState() !== 'background') {
    for (const listener of [...frontListeners]) listener(message)
    return
  }
  const { notification, data } = message
  if (!notification) return inBackground?.(message)
  if ((await permission('notices')) !== 'granted') return
  count += 1
  const { title = '', body = '' } = notification
  const id = `push-${Date.now()}-${count}`
  addToTray({ notice: { id, title, body, data, channel: 'push' }, push: message }, true)
}

onTrayPress(({ push }) => {
  if (!push) return
  for (const listener of [...openedListeners]) listener(push)
})
addToPhone({ push: (message) => void receive(message) })

export const getFcmToken: Push['getFcmToken'] = async () => {
  const token = phoneStorage.get(TOKEN) ?? (await newToken())
  if (token && !stream) listen(token)
  return token
}

function adding<T>(listeners: Set<T>): (listener: T) => () => void {
  return (listener) => {
    listeners.add(listener)
    return () => {
      listeners.delete(listener)
    }
  }
}

export const onPushToken: Push['onPushToken'] = adding(tokenListeners)
export const onPush: Push['onPush'] = adding(frontListeners)
export const onPushOpened: Push['onPushOpened'] = adding(openedListeners)

export const launchPush: Push['launchPush'] = async () =>
  launchCause().push ?? launchedBy()?.push ?? null

export const handlePushInBackground: Push['handlePushInBackground'] = (handler) => {
  inBackground = handler
}
