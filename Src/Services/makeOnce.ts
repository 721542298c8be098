import { beforeSending, isRefusal } from '@/Core/Network'
import { expectSession, sessionNumber } from '@/Core/Session/sessionNumber'

interface Kind<Wish, Thing, Made> {
  /** What there is of this kind: all of it, or the newest. */
  list(): Promise<Thing[]>
  keyOf(thing: Thing): string | number
  /** Whether it can be what was asked for. */
  matches(thing: Thing, wish: Wish): boolean
  make(wish: Wish): Promise<Made>
  /** Where the keys of what there was before are held, for a form that outlives the app. */
  memory?: Memory
}

type Keys = readonly (string | number)[] | undefined

/**
 * Those among `things` that have come since the keys of what there was were noted: whatever has to be
 * there once, and has no clear answer, may be one of them. None when nothing was noted.
 */
export const cameSince = <Thing>(
  former: Keys,
  things: readonly Thing[],
  keyOf: (thing: Thing) => string | number,
): Thing[] => (former ? things.filter((thing) => !former.includes(keyOf(thing))) : [])

interface Memory {
  read(): Keys
  write(keys: Keys): void
}

/** What one person has tried is nothing of the next one's. */
function shortMemory(): Memory {
  let held: { keys: Keys; session: number } | undefined
  return {
    read: () => (held?.session === sessionNumber() ? held.keys : undefined),
    write: (keys) => {
      held = { keys, session: sessionNumber() }
    },
  }
}

/**
 * The way of whatever is created on the server: makes things for one form, each once. When no clear answer comes, the thing may be
 * there all the same: then it is looked up, at once and before the next try, instead of made again.
 */
export function makeOnce<Wish, Thing, Made extends Thing | undefined = Thing | undefined>(
  kind: Kind<Wish, Thing, Made>,
) {
  const { list, keyOf, matches, make } = kind
  /** What there was before the first try that nobody has answered clearly. */
  const former = kind.memory ?? shortMemory()

  const newIn = (things: Thing[], wish: Wish) =>
    cameSince(former.read(), things, keyOf).find((thing) => matches(thing, wish))

  return async (wish: Wish): Promise<Thing | Made> => {
    const session = sessionNumber()
    const isRetry = former.read() !== undefined
    const present = await (isRetry ? list() : beforeSending(list()))
    // Whoever has signed in meanwhile wants nothing of it.
    expectSession(session)
    const earlier = newIn(present, wish)
    let isOver = true
    try {
      if (earlier) return earlier
      if (!isRetry) former.write(present.map(keyOf))
      return await make(wish)
    } catch (error) {
      // A no can be the answer to a second try after a first one that has arrived.
      if (isRefusal(error) && !isRetry) throw error
      const made = await list().then(
        (things) => newIn(things, wish),
        () => undefined,
      )
      if (made) return made
      isOver = isRefusal(error)
      throw error
    } finally {
      if (isOver) former.write(undefined)
    }
  }
}

const plain = (text: string) => text.replace(/\r\n?/g, '\n').trim()

/** For finding again what was sent: forms send other line ends than fields hold. */
export const sameText = (one: string, other: string): boolean => plain(one) === plain(other)
