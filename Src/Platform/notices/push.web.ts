import { createListeners } from '@/Platform/listeners'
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

const frontListeners = createListeners<PushMessage>()
const openedListeners = createListeners<PushMessage>()
const tokenListeners = createListeners<string>()
let inBackground: ((message: PushMessage) => Promise<void>) | undefined
let stream: EventSource | undefined
let count = 0

/** A URL of the local back end, which stands in for the messaging service. */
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
    // After a lost connection the browser reconnects by itself. CLOSED means that the back end has
    // restarted and does not know the token.
    if (opened.readyState !== EventSource.CLOSED || stream !== opened) return
    setTimeout(() => void renew(), RETRY_MS)
  }
}

async function renew() {
  const token = await newToken()
  if (!token) return
  listen(token)
  tokenListeners.notify(token)
}

async function receive(message: PushMessage) {
  if (appState() !== 'background') {
    frontListeners.notify(message)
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
  openedListeners.notify(push)
})
addToPhone({ push: (message) => void receive(message) })

export const getFcmToken: Push['getFcmToken'] = async () => {
  const token = phoneStorage.get(TOKEN) ?? (await newToken())
  if (token && !stream) listen(token)
  return token
}

export const dropFcmToken: Push['dropFcmToken'] = async () => {
  if (!navigator.onLine) return false
  phoneStorage.remove(TOKEN)
  stream?.close()
  stream = undefined
  return true
}

export const onPushToken: Push['onPushToken'] = tokenListeners.add
export const onPush: Push['onPush'] = frontListeners.add
export const onPushOpened: Push['onPushOpened'] = openedListeners.add

export const launchPush: Push['launchPush'] = async () =>
  launchCause().push ?? launchedBy()?.push ?? null

export const handlePushInBackground: Push['handlePushInBackground'] = (handler) => {
  inBackground = handler
}
