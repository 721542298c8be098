import type { Server as HttpServer } from 'node:http'
import { Server, type Socket } from 'socket.io'
import { peopleOf } from '../state/people'
import type { Person } from '../state/person'
import { relationsOf } from '../state/relations'
import type { ServerState } from '../state/serverState'
import { sessionsOf } from '../state/sessions'
import { runAfterSimulatedDelay } from './delay'
import { originOf, toJsonWithFullUrls } from './urls'

/** One socket connection, with the person who is signed in on it, if any. */
type Client = {
  state: ServerState
  person: Person | undefined
  join(room: string): void
  leave(room: string): void
  send(event: string, payload: unknown): void
}

type SocketData = { person?: Person; deviceId?: string }
type Listener = (client: Client, payload: unknown) => void

export const roomOf = {
  person: (id: number) => `person:${id}`,
  presence: (id: number) => `presence:${id}`,
  post: (id: number) => `post:${id}`,
  chat: (id: string | number) => `chat:${id}`,
  signIn: (requestToken: string) => `sign-in:${requestToken}`,
}

export class Sockets {
  private readonly io: Server
  private readonly listeners = new Map<string, Listener>()
  private readonly disconnectListeners: ((state: ServerState, person: Person) => void)[] = []

  constructor(
    http: HttpServer,
    private readonly getState: () => ServerState,
  ) {
    this.io = new Server(http, {
      transports: ['websocket'],
      serveClient: false,
      // Don't close other sockets: `appPages` may proxy them to the app's development server.
      destroyUpgrade: false,
    })
    this.io.on('connection', (socket) => this.onConnection(socket, getState()))
  }

  /** Sets the handler of an event that the app sends. */
  on(event: string, listener: Listener) {
    this.listeners.set(event, listener)
  }

  /** Adds a listener that is called whenever a signed-in person's connection closes. */
  onDisconnect(listener: (state: ServerState, person: Person) => void) {
    this.disconnectListeners.push(listener)
  }

  /**
   * Sends an event once to each connection in these rooms, even if it is in several of them. Skips
   * people who have blocked the person `causedById`, or were blocked by them.
   */
  emit(rooms: string[], event: string, payload: unknown, causedById?: number) {
    runAfterSimulatedDelay(() => {
      const { adapter, sockets } = this.io.of('/')
      const relations = relationsOf(this.getState())
      const socketIds = new Set(rooms.flatMap((room) => [...(adapter.rooms.get(room) ?? [])]))
      for (const id of socketIds) {
        const socket = sockets.get(id)
        const isBlocked =
          causedById !== undefined &&
          relations.areBlocked((socket?.data as SocketData)?.person?.id, causedById)
        if (socket && !isBlocked) send(socket, event, payload)
      }
    })
  }

  countConnections(room: string): number {
    return this.io.of('/').adapter.rooms.get(room)?.size ?? 0
  }

  disconnect(person: Person, deviceId?: string) {
    for (const socket of this.io.of('/').sockets.values()) {
      const data = socket.data as SocketData
      if (data.person === person && (!deviceId || data.deviceId === deviceId))
        socket.disconnect(true)
    }
  }

  disconnectAll() {
    this.io.disconnectSockets(true)
  }

  async close() {
    await this.io.close()
  }

  private onConnection(socket: Socket, state: ServerState) {
    const session = sessionsOf(state).findByToken(String(socket.handshake.auth.token ?? ''))
    const person = session && peopleOf(state).find(session.personId)
    socket.data = { person, deviceId: session?.deviceId } satisfies SocketData
    const client: Client = {
      state,
      person,
      join: (room) => socket.join(room),
      leave: (room) => socket.leave(room),
      send: (event, payload) => send(socket, event, payload),
    }
    socket.onAny((event: string, payload: unknown) => {
      try {
        this.listeners.get(event)?.(client, payload)
      } catch {
        // Socket events have no reply, so a refusal is dropped.
      }
    })
    socket.on('disconnect', () => {
      if (person) for (const listener of this.disconnectListeners) listener(state, person)
    })
  }
}

const send = (socket: Socket, event: string, payload: unknown) =>
  socket.emit(event, JSON.parse(toJsonWithFullUrls(payload, originOf(socket.handshake.headers))))
