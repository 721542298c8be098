import { createListeners } from '@/Platform/listeners'
import { appState } from '../frame/appState'
import { send } from '../network/http'
import { getPermissionStatus } from '../phone/permissions'
import { addToPhone, launchCause } from '../phone/phone.web'
import { phoneStorage } from '../stores/stores'
import type { Push, PushMessage } from './push.types'
import { addToTray, getLaunchEntry, onTrayPress } from './tray.web'

export type { PushMessage } from './push.types'

const TOKEN_KEY = 'push-token'
const RETRY_MS = 3000

const messageListeners = createListeners<PushMessage>()
const openedListeners = createListeners<PushMessage>()
const tokenListeners = createListeners<string>()
let backgroundHandler: ((message: PushMessage) => Promise<void>) | undefined
let stream: EventSource | undefined
let pushCount = 0

/** A URL of the local back end, which stands in for the messaging service. */
function serverUrl(path: string): string {
  return new URL(path, process.env.EXPO_PUBLIC_BASE_URL || location.origin).href
}

async function requestToken(): Promise<string | null> {
  try {
    const { text } = await send({ method: 'POST', url: serverUrl('/push/tokens') })
    const { token } = JSON.parse(text)
    phoneStorage.set(TOKEN_KEY, token)
    return token
  } catch {
    return null
  }
}

function openStream(token: string) {
  stream?.close()
  const newStream = new EventSource(serverUrl(`/push/stream?token=${encodeURIComponent(token)}`))
  stream = newStream
  newStream.onmessage = ({ data }) => void handlePush(JSON.parse(data))
  newStream.onerror = () => {
    // After a lost connection the browser reconnects by itself. CLOSED means that the back end has
    // restarted and does not know the token.
    if (newStream.readyState !== EventSource.CLOSED || stream !== newStream) return
    setTimeout(() => void renewToken(), RETRY_MS)
  }
}

async function renewToken() {
  const token = await requestToken()
  if (!token) return
  openStream(token)
  tokenListeners.notify(token)
}

async function handlePush(message: PushMessage) {
  if (appState() !== 'background') {
    messageListeners.notify(message)
    return
  }
  const { notification, data } = message
  if (!notification) return backgroundHandler?.(message)
  if ((await getPermissionStatus('notices')) !== 'granted') return
  pushCount += 1
  const { title = '', body = '' } = notification
  const id = `push-${Date.now()}-${pushCount}`
  // `true`: also as a popup.
  addToTray({ notice: { id, title, body, data, channel: 'push' }, push: message }, true)
}

onTrayPress(({ push }) => {
  if (!push) return
  openedListeners.notify(push)
})
addToPhone({ push: (message) => void handlePush(message) })

export const getFcmToken: Push['getFcmToken'] = async () => {
  const token = phoneStorage.get(TOKEN_KEY) ?? (await requestToken())
  if (token && !stream) openStream(token)
  return token
}

export const deleteFcmToken: Push['deleteFcmToken'] = async () => {
  if (!navigator.onLine) return false
  phoneStorage.remove(TOKEN_KEY)
  stream?.close()
  stream = undefined
  return true
}

export const onPushToken: Push['onPushToken'] = tokenListeners.add
export const onPush: Push['onPush'] = messageListeners.add
export const onPushOpened: Push['onPushOpened'] = openedListeners.add

export const launchPush: Push['launchPush'] = async () =>
  launchCause().push ?? getLaunchEntry()?.push ?? null

export const handlePushInBackground: Push['handlePushInBackground'] = (handler) => {
  backgroundHandler = handler
}
