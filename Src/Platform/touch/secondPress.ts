import { useCallback, useEffect, useState } from 'react'

/** Within this time a second press counts as part of a double tap. */
export const PRESS_PAIR_MS = 300

/**
 * Whether something has appeared so recently that a press is not meant for it. True for a moment
 * after mounting, if `atFirst` is set, and after each call of `renew`.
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
