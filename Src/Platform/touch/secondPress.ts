import { useCallback, useEffect, useState } from 'react'

/** Within this time a second press belongs to the first. */
export const PRESS_PAIR_MS = 300

/**
 * Whether something has only just come under the finger, so that a press is not meant for it: from
 * the first drawing on, or since `renew` was called.
 */
export function useJustAppeared(atFirst: boolean): [isNew: boolean, renew: () => void] {
  const [isNew, setNew] = useState(atFirst)
  useEffect(() => {
    if (!isNew) return
    const timer = setTimeout(() => setNew(false), PRESS_PAIR_MS)
    return () => clearTimeout(timer)
  }, [isNew])
  return [isNew, useCallback(() => setNew(true), [])]
}
