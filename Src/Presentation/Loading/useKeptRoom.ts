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
 * Whether to reserve space for a part that loads late: yes if it had content last time, so that
 * nothing below it jumps. `atFirst`: the answer on the very first visit.
 */
export function useKeptRoom(storedAs: string, hasSome: boolean, atFirst = false): boolean {
  const [keepsRoom] = useState(() => hadSome(storedAs) ?? atFirst)
  useEffect(() => {
    // Give the part time to load before storing that it is empty.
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
