import { onReconnect } from './network'

const RETRY_MS = 5000

function anotherTry(): Promise<void> {
  return new Promise((resolve) => {
    const next = () => {
      clearTimeout(timer)
      stopWaiting()
      resolve()
    }
    const timer = setTimeout(next, RETRY_MS)
    const stopWaiting = onReconnect(next)
  })
}

/**
 * A part of the app's code. In a browser it is a file that a poor network may not bring: it is then asked for
 * again, since whoever needs it would fail with it.
 */
export async function importWithRetry<T>(load: () => Promise<T>): Promise<T> {
  for (;;) {
    try {
      return await load()
    } catch (error) {
      console.warn('A part of the app did not come:', error)
      await anotherTry()
    }
  }
}
