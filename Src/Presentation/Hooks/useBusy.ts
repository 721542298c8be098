import { useRef, useState } from 'react'

/** Runs one job at a time: the returned function does nothing while a job is running. */
export function useBusy(): [busy: boolean, run: (job: () => Promise<void>) => Promise<void>] {
  const [busy, setBusy] = useState(false)
  const isRunning = useRef(false)
  const runUnlessBusy = async (job: () => Promise<void>) => {
    // A second press can come before the button renders as disabled.
    if (isRunning.current) return
    isRunning.current = true
    setBusy(true)
    try {
      await job()
    } finally {
      isRunning.current = false
      setBusy(false)
    }
  }
  return [busy, runUnlessBusy]
}
