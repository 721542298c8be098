import { useIsFocused } from '@react-navigation/native'
import { useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'

const STEP_MS = 30_000

let now = Date.now()
let timer: ReturnType<typeof setInterval> | undefined
const watchers = createListeners()

function tick() {
  now = Date.now()
  watchers.tell()
}

function subscribe(listener: () => void): () => void {
  if (watchers.isEmpty()) {
    now = Date.now()
    timer = setInterval(tick, STEP_MS)
  }
  const end = watchers.add(listener)
  return () => {
    end()
    if (watchers.isEmpty()) clearInterval(timer)
  }
}

const standStill = () => () => {}

/** The time, twice a minute. It stands still while another screen covers this one. */
export function useNow(): number {
  const isFocused = useIsFocused()
  return useSyncExternalStore(isFocused ? subscribe : standStill, () => now)
}
