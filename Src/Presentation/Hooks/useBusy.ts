import { useRef, useState } from 'react'

/** Lets one job run at a time; a press while one runs does nothing. */
export function useBusy(): [busy: boolean, run: (job: () => Promise<void>) => Promise<void>] {
  const [busy, setBusy] = useState(false)
  const running = useRef(false)
  const run = async (job: () => Promise<void>) => {
    // Two presses may come before the button is drawn as disabled.
    if (running.current) return
    running.current = true
    setBusy(true)
    try {
      await job()
    } finally {
      running.current = false
      setBusy(false)
    }
  }
  return [busy, run]
}
