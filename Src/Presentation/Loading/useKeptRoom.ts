import { useEffect, useState } from 'react'
import { phoneStorage } from '@/Platform/stores/stores'

function hadSome(storedAs: string): boolean | undefined {
  try {
    const stored = phoneStorage.get(storedAs)
    return stored === undefined ? undefined : stored === '1'
  } catch {
    return undefined
  }
}

/**
 * Whether a part that comes late has its room: from the start if there was something in it last time,
 * so that what lies below does not move. `atFirst`: what counts when there was no last time.
 */
export function useKeptRoom(storedAs: string, hasSome: boolean, atFirst = false): boolean {
  const [keepsRoom] = useState(() => hadSome(storedAs) ?? atFirst)
  useEffect(() => {
    // It takes a moment until anything is known.
    const timer = setTimeout(() => {
      try {
        phoneStorage.set(storedAs, hasSome ? '1' : '0')
      } catch (error) {
        console.warn('Whether something was there could not be kept', error)
      }
    }, 3000)
    return () => clearTimeout(timer)
  }, [storedAs, hasSome])
  return keepsRoom || hasSome
}
