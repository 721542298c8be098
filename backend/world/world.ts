import { runNow } from '../frame/hold'
import type { Person } from './person'

/** What the world needs from the server around it. */
export type Outside = {
  /** Keeps an uploaded file and gives the address it is served at. */
  saveMedia(world: World, file: { buffer: Buffer; mimeType: string; name: string }): string
  /** Sends a push message to the person's phones. */
  push(world: World, person: Person, message: PushMessage): void
  /**
   * Sends a socket event to every connection in one of these rooms, once each. `from`: the number of
   * the person it tells of. Whoever has blocked them, or was blocked by them, hears nothing.
   */
  emit(rooms: string[], event: string, payload: unknown, from?: number): void
  /** How many posts a person or a page has, both by number. */
  countPosts(world: World, owner: { person: number } | { page: number }): number
  /** Ends the person's connections, or those of one device. */
  disconnect(person: Person, deviceId?: string): void
  /** Whether a phone of the person's is connected right now. */
  isConnected(person: Person): boolean
  /** The account behind a proof of the sign-in service. */
  googleAccount(
    world: World,
    proof: string,
  ): { email: string; name: string; photo?: string } | undefined
}

export type PushMessage = {
  notification?: { title: string; body: string }
  data: Record<string, string>
}

export type WorldOptions = { posts: number }

const parts = Symbol('parts')

/** Everything the server knows. A new one is a fresh start. */
export class World {
  readonly startedAt = Date.now()
  readonly [parts] = new Map<unknown, unknown>()
  private readonly timers = new Set<NodeJS.Timeout>()

  constructor(
    readonly options: WorldOptions,
    readonly outside: Outside,
  ) {}

  /** Does something after a while, unless this world has ended by then. */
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

  /** A time before the start of this world, for seeds. */
  ago(time: { minutes?: number; hours?: number; days?: number }): string {
    const { minutes = 0, hours = 0, days = 0 } = time
    return new Date(this.startedAt - ((days * 24 + hours) * 60 + minutes) * 60_000).toISOString()
  }
}

/**
 * A feature's share of the world: `const postsOf = worldPart(seedPosts)`, then `postsOf(world)`.
 * It is made and seeded when it is first asked for.
 */
export function worldPart<T>(create: (world: World) => T): (world: World) => T {
  const unfinished = Symbol('unfinished')
  return (world) => {
    const made = world[parts].get(create)
    if (made === unfinished) throw new Error(`The seed ${create.name} needs itself`)
    if (made !== undefined) return made as T
    world[parts].set(create, unfinished)
    // A seed is no part of the call that happens to need it first.
    const part = runNow(() => create(world))
    world[parts].set(create, part)
    return part
  }
}

/** Numbers from 0 up to 1 that look random and are the same in every world. */
export function steadyRandom(seed: number) {
  let state = seed
  return () => {
    state = (state * 1664525 + 1013904223) % 4294967296
    return state / 4294967296
  }
}
