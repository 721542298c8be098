import type { AlertHold } from './alert.types'

interface QueueState<Alert> {
  /** All unanswered alerts, the open one too, oldest first. */
  queue: readonly Alert[]
  shown?: Alert
  isAppAway: boolean
  holds: ReadonlySet<AlertHold>
}

/** Returns the alert to show. It stays the same until it is answered or has to be held back. */
export function chooseAlert<Alert extends { isLockAlert: boolean }>({
  queue,
  shown,
  isAppAway,
  holds,
}: QueueState<Alert>): Alert | undefined {
  if (isAppAway || holds.has('leaving')) return undefined
  const allowed = holds.has('lock') ? queue.filter(({ isLockAlert }) => isLockAlert) : queue
  return shown && allowed.includes(shown) ? shown : allowed[0]
}
