import { useEffect, useState } from 'react'
import { phoneStorage } from '@/Platform/stores/stores'

function hadContent(key: string): boolean | undefined {
  try {
    const stored = phoneStorage.get(key)
    return stored === undefined ? undefined : stored === '1'
  } catch {
    return undefined
  }
}

/**
 * Whether to reserve space for a part that loads late: yes if it had content last time, so that
 * nothing below it jumps. `assumesContent`: the answer on the very first visit.
 */
export function useReservedSpace(
  key: string,
  hasContent: boolean,
  assumesContent = false,
): boolean {
  const [isReserved] = useState(() => hadContent(key) ?? assumesContent)
  useEffect(() => {
    // Give the part time to load before storing that it is empty.
    const timer = setTimeout(() => {
      try {
        phoneStorage.set(key, hasContent ? '1' : '0')
      } catch (error) {
        console.warn('Whether something was there could not be kept', error)
      }
    }, 3000)
    return () => clearTimeout(timer)
  }, [key, hasContent])
  return isReserved || hasContent
}
