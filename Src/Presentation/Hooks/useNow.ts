import { useIsFocused } from '@react-navigation/native'
import { useSyncExternalStore } from 'react'
import { serverNow } from '@/Core/Network'
import { createListeners } from '@/Platform/listeners'

const STEP_MS = 30_000

let now = serverNow()
let timer: ReturnType<typeof setInterval> | undefined
const watchers = createListeners()

function tick() {
  now = serverNow()
  watchers.notify()
}

function subscribe(listener: () => void): () => void {
  if (watchers.isEmpty()) {
    now = serverNow()
    timer = setInterval(tick, STEP_MS)
  }
  const end = watchers.add(listener)
  return () => {
    end()
    if (watchers.isEmpty()) clearInterval(timer)
  }
}

const standStill = () => () => {}

/** The server's current time, updated every 30 seconds while the screen has the focus. */
export function useNow(): number {
  const isFocused = useIsFocused()
  const read = () => now
  return useSyncExternalStore(isFocused ? subscribe : standStill, read, read)
}
