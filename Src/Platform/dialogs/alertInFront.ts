import type { AlertHold } from './alert.types'

interface Situation<Alert> {
  /** All unanswered alerts, the open one too, oldest first. */
  waiting: readonly Alert[]
  shown?: Alert
  isAway: boolean
  holds: ReadonlySet<AlertHold>
}

/** Returns the alert to show. It stays the same until it is answered or has to be held back. */
export function alertInFront<Alert extends { isOfLock: boolean }>({
  waiting,
  shown,
  isAway,
  holds,
}: Situation<Alert>): Alert | undefined {
  if (isAway || holds.has('leaving')) return undefined
  const allowed = holds.has('lock') ? waiting.filter(({ isOfLock }) => isOfLock) : waiting
  return shown && allowed.includes(shown) ? shown : allowed[0]
}
