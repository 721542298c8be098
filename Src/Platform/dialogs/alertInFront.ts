import type { AlertHold } from './alert.types'

interface Situation<Alert> {
  /** In the order in which they came. */
  waiting: readonly Alert[]
  shown?: Alert
  isAway: boolean
  holds: ReadonlySet<AlertHold>
}

/** Which one the person sees. It stays until it is answered, or until it may not be there. */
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
