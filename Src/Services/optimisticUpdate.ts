import { sessionNumber, throwIfSessionEnded } from '@/Core/Session/sessionNumber'

/** One queue per key and session: after a sign-in, calls of the previous person block nothing. */
const toQueueId = (key: string) => `${sessionNumber()} ${key}`

/** Per queue: settles when its last call has ended. */
const lastCalls = new Map<string, Promise<void>>()

/**
 * Sends calls with the same key one after the other, so that the last press wins. `isFirst`: the
 * queue was empty.
 */
export function enqueueCall<T>(key: string, send: (isFirst: boolean) => Promise<T>): Promise<T> {
  const session = sessionNumber()
  const queueId = toQueueId(key)
  const previousCall = lastCalls.get(queueId)
  const result = Promise.resolve(previousCall).then(() => {
    throwIfSessionEnded(session)
    return send(!previousCall)
  })
  const removeIfLast = () => {
    if (lastCalls.get(queueId) === thisCall) lastCalls.delete(queueId)
  }
  const thisCall = result.then(removeIfLast, removeIfLast)
  lastCalls.set(queueId, thisCall)
  return result
}

/** Per queue: the value that the server will have confirmed once its queued calls are done. */
const confirmedValues = new Map<string, Promise<unknown>>()

interface Change<T> {
  /** Names the value that changes, such as the reaction to one post. */
  key: string
  before: T
  after: T
  show(value: T): void
  /** May resolve to the value that the server has stored, which is then shown. */
  send(): Promise<T | undefined>
}

/**
 * Shows a change at once, then sends it. If that fails, shows the last value that the server
 * confirmed, unless the person has changed it again meanwhile. Rejects with the error of `send`.
 */
export async function optimisticUpdate<T>({
  key,
  before,
  after,
  show,
  send,
}: Change<T>): Promise<T> {
  const session = sessionNumber()
  const queueId = toQueueId(key)
  const confirmedBefore = (confirmedValues.get(queueId) ?? before) as T | Promise<T>
  show(after)
  const result = enqueueCall(key, send).then((stored) => stored ?? after)
  const confirmedAfter = result.catch(() => confirmedBefore)
  confirmedValues.set(queueId, confirmedAfter)
  const finalValue = await confirmedAfter
  if (confirmedValues.get(queueId) === confirmedAfter) {
    confirmedValues.delete(queueId)
    // After a success too: a response loaded meanwhile may have brought back the old value.
    if (session === sessionNumber()) show(finalValue)
  }
  return result
}
