import { useIsFocused } from '@react-navigation/native'
import { useSyncExternalStore } from 'react'
import { serverNow } from '@/Core/Network'
import { createListeners } from '@/Platform/listeners'

const UPDATE_MS = 30_000

let now = serverNow()
let timer: ReturnType<typeof setInterval> | undefined
const listeners = createListeners()

function tick() {
  now = serverNow()
  listeners.notify()
}

function subscribe(listener: () => void): () => void {
  if (listeners.isEmpty()) {
    now = serverNow()
    timer = setInterval(tick, UPDATE_MS)
  }
  const unsubscribe = listeners.add(listener)
  return () => {
    unsubscribe()
    if (listeners.isEmpty()) clearInterval(timer)
  }
}

const subscribeToNothing = () => () => {}

/** The server's current time, updated every 30 seconds while the screen has the focus. */
export function useNow(): number {
  const isFocused = useIsFocused()
  const read = () => now
  return useSyncExternalStore(isFocused ? subscribe : subscribeToNothing, read, read)
}
