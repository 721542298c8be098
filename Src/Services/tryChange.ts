import { sessionNumber } from '@/Core/Session/sessionNumber'
import { onSignOut } from '@/Core/Session/sessionTasks'

interface Line {
  /** What the server last agreed to. */
  agreed: unknown
  newest: number
  sent: Promise<unknown>
}

const lines = new Map<string, Line>()

// The next person on this phone does not wait behind the calls of the last one.
onSignOut('clear', () => lines.clear())

interface Change<T> {
  /** Changes with one key are sent one after the other, so that the last press wins. */
  key: string
  before: T
  after: T
  show(value: T): void
  /** May give what the server made of it, which is then shown. */
  send(): Promise<T | undefined>
}

/**
 * Shows a change at once and then asks the server. When that refuses, the person sees again what
 * the server last agreed to, unless they have changed it once more. Raises what `send` raised.
 */
export async function tryChange<T>({ key, before, after, show, send }: Change<T>): Promise<T> {
  const line = lines.get(key) ?? { agreed: before, newest: 0, sent: Promise.resolve() }
  lines.set(key, line)
  line.newest += 1
  const own = line.newest
  const session = sessionNumber()
  const isCurrent = () => session === sessionNumber()
  const isNewest = () => own === line.newest && isCurrent()

  show(after)
  const sending = line.sent.then(() => {
    if (!isCurrent()) throw new Error('Signed out before this was sent')
    return send()
  })
  line.sent = sending.catch(() => {})
  try {
    const answer = await sending
    line.agreed = answer ?? after
    // Once more, since what was loaded meanwhile may not have known of it.
    if (isNewest()) show(answer ?? after)
    return answer ?? after
  } catch (error) {
    if (isNewest()) show(line.agreed as T)
    throw error
  } finally {
    if (isNewest()) lines.delete(key)
  }
}
