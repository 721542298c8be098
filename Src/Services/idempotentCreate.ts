import { isFinalRefusal, throwNotSentIfFails } from '@/Core/Network'
import { sessionNumber, throwIfSessionEnded } from '@/Core/Session/sessionNumber'
import { emptyIfNotFound } from './emptyIfNotFound'

interface CreateOptions<Input, Item, Created> {
  /** The items of this kind that the server has: all, or the newest ones. */
  list(): Promise<Item[]>
  keyOf(item: Item): string | number
  /** Whether `item` may be the result of `input`. */
  matches(item: Item, input: Input): boolean
  create(input: Input): Promise<Created>
  /**
   * Stores the keys of the items that existed before the first try. The default store is
   * lost when the app closes. Each form needs its own.
   */
  previousKeyStore?: ItemKeyStore
}

type Keys = readonly (string | number)[] | undefined

/**
 * The items that are new since a try. `previousKeys`: those that existed before it. If the response
 * was lost, the try may have created one of the new items. Empty without `previousKeys`.
 */
export const findNewItems = <Item>(
  previousKeys: Keys,
  items: readonly Item[],
  keyOf: (item: Item) => string | number,
): Item[] => (previousKeys ? items.filter((item) => !previousKeys.includes(keyOf(item))) : [])

interface ItemKeyStore {
  read(): Keys
  write(keys: Keys): void
}

/** The calls in flight of one session, by their arguments as JSON. */
interface SessionCalls {
  session: number
  calls: Map<string, Promise<unknown>>
}

/** Keyed by store, not by form: a form that was closed and reopened shares the calls in flight. */
const callsByStore = new WeakMap<ItemKeyStore, SessionCalls>()

function callsOf(keyStore: ItemKeyStore): SessionCalls {
  const current = callsByStore.get(keyStore)
  if (current?.session === sessionNumber()) return current
  const fresh = { session: sessionNumber(), calls: new Map() }
  callsByStore.set(keyStore, fresh)
  return fresh
}

/**
 * Whether a create call with this store is in flight: keep the draft of its form until it ends.
 */
export const isCreateInFlight = (keyStore: ItemKeyStore): boolean =>
  callsOf(keyStore).calls.size > 0

/** An `ItemKeyStore` that lasts until the app closes or the person signs out. */
export function createItemKeyStore(): ItemKeyStore {
  let stored: { keys: Keys; session: number } | undefined
  return {
    read: () => (stored?.session === sessionNumber() ? stored.keys : undefined),
    write: (keys) => {
      stored = { keys, session: sessionNumber() }
    },
  }
}

/**
 * Creates things on the server without duplicates. If a response is lost, the thing may exist all
 * the same: it is looked up in the list, at once and before the next try, instead of created again.
 * An identical call in flight is shared. A different one is queued, then looks in the list first,
 * as it may be an edited version of the same thing.
 */
export function idempotentCreate<Input, Item, Created extends Item | undefined = Item | undefined>(
  options: CreateOptions<Input, Item, Created>,
) {
  const { keyOf, matches, create } = options
  const list = () => options.list().catch(emptyIfNotFound)
  /** The keys of the items that existed before the first try, kept until its outcome is known. */
  const previousKeyStore = options.previousKeyStore ?? createItemKeyStore()

  const findCreated = (items: Item[], input: Input) =>
    findNewItems(previousKeyStore.read(), items, keyOf).find((item) => matches(item, input))

  /**
   * Waits for the earlier calls, then creates the thing, unless it already exists. If the list
   * fails before the first try, the error says that nothing was sent.
   */
  const createAfter = async (
    earlierCalls: Promise<unknown>[],
    input: Input,
    { session, calls }: SessionCalls,
  ): Promise<Item | Created> => {
    if (earlierCalls.length > 0) await Promise.allSettled(earlierCalls)
    const isRetry = previousKeyStore.read() !== undefined
    const existing = await (isRetry ? list() : throwNotSentIfFails(list()))
    // Never create it for somebody else who has signed in meanwhile.
    throwIfSessionEnded(session)
    const alreadyCreated = findCreated(existing, input)
    let isOutcomeKnown = true
    try {
      if (alreadyCreated) return alreadyCreated
      if (!isRetry) previousKeyStore.write(existing.map(keyOf))
      return await create(input)
    } catch (error) {
      // A retry may be refused just because the first try got through: look it up below.
      if (isFinalRefusal(error) && !isRetry) throw error
      const created = await list().then(
        (items) => findCreated(items, input),
        () => undefined,
      )
      if (created) return created
      isOutcomeKnown = isFinalRefusal(error)
      throw error
    } finally {
      // Queued calls may be edited versions of this one: keep the keys, so that they find its
      // result.
      const hasQueuedCalls = calls.size > 1
      if (isOutcomeKnown && !hasQueuedCalls && session === sessionNumber())
        previousKeyStore.write(undefined)
    }
  }

  return (input: Input): Promise<Item | Created> => {
    const sessionCalls = callsOf(previousKeyStore)
    const { calls } = sessionCalls
    const key = JSON.stringify(input)
    const running = calls.get(key) as Promise<Item | Created> | undefined
    if (running) return running
    const call = createAfter([...calls.values()], input, sessionCalls).finally(() =>
      calls.delete(key),
    )
    calls.set(key, call)
    return call
  }
}

/**
 * One `idempotentCreate` per parent, such as a ticket for its notes: each has its own queue and its
 * own record of earlier tries.
 */
export function idempotentCreateFor<
  Parent extends unknown[],
  Input,
  Item,
  Created extends Item | undefined = Item | undefined,
>(optionsFor: (...parent: Parent) => CreateOptions<Input, Item, Created>) {
  const creators = new Map<string, (input: Input) => Promise<Item | Created>>()
  return (...parent: Parent) => {
    const key = parent.join(' ')
    const create = creators.get(key) ?? idempotentCreate(optionsFor(...parent))
    creators.set(key, create)
    return create
  }
}

const normalize = (text: string) => text.replace(/\r\n?/g, '\n').trim()

/** Ignores spaces around the texts, and the kind of line endings, which form data changes. */
export const isSameText = (a: string, b: string): boolean => normalize(a) === normalize(b)
