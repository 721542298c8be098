import { runWithoutHold } from '../frame/hold'
import type { Person } from './person'

/** What features need from the server's sockets, from other features and from external services. */
export type Services = {
  /** Stores an uploaded file and returns its URL. */
  saveMedia(world: World, file: { buffer: Buffer; mimeType: string; name: string }): string
  /** Sends a push message to the person's phones. */
  push(world: World, person: Person, message: PushMessage): void
  /**
   * Sends a socket event once to each connection in these rooms. `personId`: the person
   * whom the event is about. Skips people who have blocked this person, or were blocked by them.
   */
  emit(rooms: string[], event: string, payload: unknown, personId?: number): void
  /** How many approved posts a person or a page has, given by `id`. */
  countPosts(world: World, owner: { person: number } | { page: number }): number
  /** Closes the person's socket connections, or only those of one device. */
  disconnect(person: Person, deviceId?: string): void
  /** Whether the app is connected as this person. */
  isConnected(person: Person): boolean
  /** The Google account that an id token belongs to; undefined if the token is not valid. */
  googleAccount(
    world: World,
    token: string,
  ): { email: string; name: string; photo?: string } | undefined
}

export type PushMessage = {
  notification?: { title: string; body: string }
  data: Record<string, string>
}

export type WorldOptions = { posts: number }

const storedData = Symbol('parts')

/** All data of one running server. A reset replaces it with a new `World`. */
export class World {
  readonly startedAt = Date.now()
  readonly [storedData] = new Map<unknown, unknown>()
  private readonly timers = new Set<NodeJS.Timeout>()

  constructor(
    readonly options: WorldOptions,
    readonly services: Services,
  ) {}

  /** Runs `action` after a delay, unless the data is reset or the server closes first. */
  later(delayMs: number, action: () => void) {
    const timer = setTimeout(() => {
      this.timers.delete(timer)
      action()
    }, delayMs)
    timer.unref()
    this.timers.add(timer)
  }

  end() {
    for (const timer of this.timers) clearTimeout(timer)
    this.timers.clear()
  }

  /** An ISO time for sample data, counted back from the creation of this `World`. */
  ago(time: { minutes?: number; hours?: number; days?: number }): string {
    const { minutes = 0, hours = 0, days = 0 } = time
    return new Date(this.startedAt - ((days * 24 + hours) * 60 + minutes) * 60_000).toISOString()
  }
}

/**
 * Defines the data of a feature: `const postsOf = defineData(seedPosts)`, then `postsOf(world)`.
 * The data is created, with its sample records, on first use.
 */
export function defineData<T>(create: (world: World) => T): (world: World) => T {
  const unfinished = Symbol('unfinished')
  return (world) => {
    const existing = world[storedData].get(create)
    if (existing === unfinished) throw new Error(`The seed ${create.name} needs itself`)
    if (existing !== undefined) return existing as T
    world[storedData].set(create, unfinished)
    // `runWithoutHold`: stores the sample records at once, even if the call that needs them is delayed.
    const data = runWithoutHold(() => create(world))
    world[storedData].set(create, data)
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
