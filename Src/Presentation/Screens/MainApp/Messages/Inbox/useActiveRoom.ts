import { useEffect, useState } from 'react'
import { phoneStorage } from '@/Platform/stores/stores'

const STORED_AS = 'messages.hadActive'

function hadSome(): boolean {
  try {
    return phoneStorage.get(STORED_AS) === '1'
  } catch {
    return false
  }
}

/**
 * Whether the strip of those who are online has its room: from the start if there were some last
 * time, so that the chats below do not move once the first is heard of.
 */
export function useActiveRoom(hasActive: boolean): boolean {
  const [keepsRoom] = useState(hadSome)
  useEffect(() => {
    // Nobody is known to be online until the connection stands.
    const timer = setTimeout(() => {
      try {
        phoneStorage.set(STORED_AS, hasActive ? '1' : '0')
      } catch (error) {
        console.warn('Whether somebody was online could not be kept', error)
      }
    }, 3000)
    return () => clearTimeout(timer)
  }, [hasActive])
  return keepsRoom || hasActive
}
