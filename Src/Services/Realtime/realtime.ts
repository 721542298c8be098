import { io, type Socket } from 'socket.io-client'
import { V2_BASE_URL } from '@/Core/Network'
import { currentToken } from '@/Core/Session/token'
import { appState, onAppState } from '@/Platform/frame/appState'
import { createListeners, type Listeners } from '@/Platform/listeners'
import { onReconnect } from '@/Platform/network/network'

const SHORTEST_WAIT_MS = 2000
const LONGEST_WAIT_MS = 300_000
/** Between two attempts of the client's own, which go on for as long as there is no connection. */
const LONGEST_PAUSE_MS = 30_000
/** So long after the person has left the app their phone still hears everything. */
const LONGEST_ABSENCE_MS = 60_000

interface Room {
  /** The events that enter and leave it; without `leave` it ends with the connection. */
  join: string
  leave?: string
  id: string
  /** The last visitor has gone. */
  onEmpty?(): void
}

let socket: Socket | undefined
const listeners = new Map<string, Listeners<unknown>>()
const connectedListeners = createListeners()
const rooms = new Map<string, Room & { visitors: number }>()

/** Whether live events reach the phone right now. */
export const isRealtimeHere = (): boolean => socket?.connected === true

let isAway = false
const awayListeners = createListeners()

/** Whether the connection was lost or could not be made; not while it is made for the first time. */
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
 * Opens the one live connection of the signed-in person; it ends with the returned function.
 * `checkSession` asks the server anything: it finds out whether the session is over.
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
   * The client comes back by itself from everything but a server that has sent it away, most often
   * because the session is over. Any call finds that out, and signs out or renews it.
   */
  const comeBack = async () => {
    await checkSession().catch(() => {})
    if (Date.now() - lastConnectedAt > LONGEST_WAIT_MS) wait = SHORTEST_WAIT_MS
    setTimeout(() => !ended && own.connect(), wait)
    // One that sends everybody away must not be asked without end.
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
  /** Ends the pause before the next attempt. */
  const connectNow = () => {
    if (!own.connected) own.disconnect().connect()
  }
  let leftAt = appState() === 'active' ? undefined : Date.now()
  // Each sign of life wakes the phone's radio, and push messages come without it. No timer runs while the
  // app is away.
  own.io.on('ping', () => {
    if (leftAt !== undefined && Date.now() - leftAt >= LONGEST_ABSENCE_MS) own.disconnect()
  })
  const stopWatching = onAppState((state) => {
    const isBack = state === 'active' && leftAt !== undefined
    leftAt = state === 'active' ? undefined : (leftAt ?? Date.now())
    if (!isBack) return
    // What came meanwhile may have been missed, also when the connection seems to have held.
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

/** Hears a live event. Its payload is just as the server sent it: check it before use. */
export function onEvent(event: string, listener: (payload: unknown) => void): () => void {
  const own = listeners.get(event) ?? createListeners<unknown>()
  listeners.set(event, own)
  return own.add(listener)
}

/**
 * Told at each connection, and when the app comes back to the front: events may have been missed,
 * so what is shown wants loading again.
 */
export const onConnected = connectedListeners.add

/** Enters a room until the returned function is called. Several may be in the same one. */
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
