import type { AlertHold } from './alert.types'

interface QueueState<Alert> {
  /** All unanswered alerts, the open one too, oldest first. */
  queue: readonly Alert[]
  shown?: Alert
  isAppInactive: boolean
  holdReasons: ReadonlySet<AlertHold>
}

/** Returns the alert to show. It stays the same until it is answered or has to be held back. */
export function chooseAlert<Alert extends { isLockAlert: boolean }>({
  queue,
  shown,
  isAppInactive,
  holdReasons,
}: QueueState<Alert>): Alert | undefined {
  if (isAppInactive || holdReasons.has('leaving')) return undefined
  const showable = holdReasons.has('lock') ? queue.filter(({ isLockAlert }) => isLockAlert) : queue
  return shown && showable.includes(shown) ? shown : showable[0]
}
