import { io, type Socket } from 'socket.io-client'
import { V2_BASE_URL } from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'
import { appState, onAppState } from '@/Platform/frame/appState'
import { createListeners, type Listeners } from '@/Platform/listeners'
import { onReconnect } from '@/Platform/network/network'

const SHORTEST_WAIT_MS = 2000
const LONGEST_WAIT_MS = 300_000
/** Longest delay between the automatic reconnects of the socket client, which never gives up. */
const LONGEST_PAUSE_MS = 30_000
/** After this long in the background, the next ping closes the connection. */
const LONGEST_ABSENCE_MS = 60_000

interface Room {
  /** The events that enter and leave the room. Without `leave`, only a disconnect leaves it. */
  join: string
  leave?: string
  id: string
  /** Called when the last caller of `joinRoom` has left the room. */
  onEmpty?(): void
}

let socket: Socket | undefined
const listeners = new Map<string, Listeners<unknown>>()
const connectedListeners = createListeners()
const rooms = new Map<string, Room & { visitors: number }>()

/** Whether the live connection is open. */
export const isRealtimeHere = (): boolean => socket?.connected === true

let isAway = false
const awayListeners = createListeners()

/** Whether the connection is lost or has failed. False while the first attempt is in progress. */
export const isRealtimeAway = (): boolean => isAway

export const onRealtimeAway = awayListeners.add

function setAway(next: boolean) {
  if (next === isAway) return
  isAway = next
  awayListeners.notify()
}

function connected() {
  setAway(false)
  for (const { join, id } of rooms.values()) socket?.emit(join, id)
  connectedListeners.notify()
}

/**
 * Opens the live connection of the signed-in user; the returned function closes it. `checkSession`:
 * any authenticated server call, which shows whether the session has expired.
 */
export function openRealtime(userId: string, checkSession: () => Promise<unknown>): () => void {
  const own = io(V2_BASE_URL, {
    transports: ['websocket'],
    // Read at each connection, since the token may have been renewed.
    auth: (give) => give({ token: currentToken(), userId }),
    reconnectionDelay: SHORTEST_WAIT_MS,
    reconnectionDelayMax: LONGEST_PAUSE_MS,
  })
  socket = own
  let ended = false
  let wait = SHORTEST_WAIT_MS
  let lastConnectedAt = Date.now()
  /**
   * Reconnects after the server has closed or refused the connection, which the client does not do
   * by itself. The usual cause is an expired session: `checkSession` renews it or signs out.
   */
  const comeBack = async () => {
    await checkSession().catch(() => {})
    if (Date.now() - lastConnectedAt > LONGEST_WAIT_MS) wait = SHORTEST_WAIT_MS
    setTimeout(() => !ended && own.connect(), wait)
    // Back off, so that a server that refuses everybody is not flooded.
    wait = Math.min(wait * 2, LONGEST_WAIT_MS)
  }
  own.on('connect', () => {
    lastConnectedAt = Date.now()
    connected()
  })
  own.on('disconnect', (cause) => {
    setAway(true)
    if (cause === 'io server disconnect') void comeBack()
  })
  own.on('connect_error', () => {
    setAway(true)
    if (!own.active) void comeBack()
  })
  own.onAny((event: string, payload: unknown) => {
    listeners.get(event)?.notify(payload)
  })
  /** Connects at once instead of waiting for the next automatic reconnect. */
  const connectNow = () => {
    if (!own.connected) own.disconnect().connect()
  }
  let leftAt = appState() === 'active' ? undefined : Date.now()
  // Disconnects while the app is in the background: each ping wakes the phone's radio, and push
  // messages arrive anyway. Checked on pings, as timers do not run then.
  own.io.on('ping', () => {
    if (leftAt !== undefined && Date.now() - leftAt >= LONGEST_ABSENCE_MS) own.disconnect()
  })
  const stopWatching = onAppState((state) => {
    const isBack = state === 'active' && leftAt !== undefined
    leftAt = state === 'active' ? undefined : (leftAt ?? Date.now())
    if (!isBack) return
    // Reload as after a reconnect, even if the socket seems connected: events may have been missed.
    if (own.connected) connected()
    else connectNow()
  })
  const stopWaiting = onReconnect(connectNow)
  return () => {
    ended = true
    stopWatching()
    stopWaiting()
    own.io.off('ping')
    own.off()
    own.disconnect()
    setAway(false)
    if (socket === own) socket = undefined
  }
}

/** Listens to a live event. The payload is exactly what the server sent: validate it. */
export function onEvent(event: string, listener: (payload: unknown) => void): () => void {
  const own = listeners.get(event) ?? createListeners<unknown>()
  listeners.set(event, own)
  return own.add(listener)
}

/**
 * Calls the listener on each connect, and when the app returns to the foreground: events may have
 * been missed, so reload what is shown.
 */
export const onConnected = connectedListeners.add

/** Joins a room until the returned function is called. Several callers can share a room. */
export function joinRoom(room: Room): () => void {
  const key = `${room.join} ${room.id}`
  const entry = rooms.get(key) ?? { ...room, visitors: 0 }
  rooms.set(key, entry)
  entry.visitors += 1
  if (entry.visitors === 1 && socket?.connected) socket.emit(room.join, room.id)
  let isIn = true
  return () => {
    if (!isIn) return
    isIn = false
    entry.visitors -= 1
    if (entry.visitors) return
    rooms.delete(key)
    room.onEmpty?.()
    if (room.leave && socket?.connected) socket.emit(room.leave, room.id)
  }
}
