import { runWithoutDelay } from '../frame/delay'
import type { Person } from './person'

/** What features need from the server's sockets, from other features and from external services. */
export type Services = {
  /** Stores an uploaded file and returns its URL. */
  saveMedia(state: ServerState, file: { buffer: Buffer; mimeType: string; name: string }): string
  /** Sends a push message to the person's phones. */
  sendPush(state: ServerState, person: Person, message: PushMessage): void
  /**
   * Sends a socket event once to each connection in these rooms. `causedById`: the person who
   * caused it. Skips people who have blocked this person, or were blocked by them.
   */
  emit(rooms: string[], event: string, payload: unknown, causedById?: number): void
  /** How many approved posts a person or a page has, given by `id`. */
  countPosts(state: ServerState, owner: { person: number } | { page: number }): number
  /** Closes the person's socket connections, or only those of one device. */
  disconnect(person: Person, deviceId?: string): void
  /** Whether the app is connected as this person. */
  isConnected(person: Person): boolean
  /** The Google account that an id token belongs to; undefined if the token is not valid. */
  findGoogleAccount(
    state: ServerState,
    token: string,
  ): { email: string; name: string; photo?: string } | undefined
}

export type PushMessage = {
  notification?: { title: string; body: string }
  data: Record<string, string>
}

export type SampleDataOptions = {
  /** How many sample posts to create, not counting the videos of Dodar. */
  posts: number
  /** How many chats to add to Nabila's, to try a long inbox. */
  chats: number
}

const dataByCreator = Symbol('parts')

/** All data and timers of one running server. A reset replaces them with a new `ServerState`. */
export class ServerState {
  readonly startedAt = Date.now()
  readonly [dataByCreator] = new Map<unknown, unknown>()
  private readonly timers = new Set<NodeJS.Timeout>()

  constructor(
    readonly options: SampleDataOptions,
    readonly services: Services,
  ) {}

  /** Runs `action` after a delay, unless the data is reset or the server closes first. */
  runLater(delayMs: number, action: () => void) {
    const timer = setTimeout(() => {
      this.timers.delete(timer)
      action()
    }, delayMs)
    timer.unref()
    this.timers.add(timer)
  }

  cancelTimers() {
    for (const timer of this.timers) clearTimeout(timer)
    this.timers.clear()
  }

  /** An ISO time for sample data, counted back from `startedAt`. */
  ago(time: { minutes?: number; hours?: number; days?: number }): string {
    const { minutes = 0, hours = 0, days = 0 } = time
    return new Date(this.startedAt - ((days * 24 + hours) * 60 + minutes) * 60_000).toISOString()
  }
}

/**
 * Defines the data of a feature: `const postsOf = defineData(seedPosts)`, then `postsOf(state)`.
 * The data is created, with its sample records, on first use.
 */
export function defineData<T>(create: (state: ServerState) => T): (state: ServerState) => T {
  const unfinished = Symbol('unfinished')
  return (state) => {
    const existing = state[dataByCreator].get(create)
    if (existing === unfinished) throw new Error(`The seed ${create.name} needs itself`)
    if (existing !== undefined) return existing as T
    state[dataByCreator].set(create, unfinished)
    // Sample records are stored at once, even if the call that needs them is delayed.
    const data = runWithoutDelay(() => create(state))
    state[dataByCreator].set(create, data)
    return data
  }
}

/** Pseudo-random numbers between 0 and 1, the same on every start. */
export function seededRandom(seed: number) {
  let state = seed
  return () => {
    state = (state * 1664525 + 1013904223) % 4294967296
    return state / 4294967296
  }
}
