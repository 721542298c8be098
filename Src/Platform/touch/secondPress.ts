import { useCallback, useEffect, useState } from 'react'

/** Within this time a second press counts as part of a double tap. */
export const DOUBLE_TAP_MS = 300

/**
 * Whether something has appeared so recently that a press is not meant for it. True for a moment
 * after mounting, if `initially` is set, and after each call of `renew`.
 */
export function useJustAppeared(initially: boolean): [isNew: boolean, renew: () => void] {
  const [isNew, setNew] = useState(initially)
  useEffect(() => {
    if (!isNew) return
    const timer = setTimeout(() => setNew(false), DOUBLE_TAP_MS)
    return () => clearTimeout(timer)
  }, [isNew])
  return [isNew, useCallback(() => setNew(true), [])]
}
