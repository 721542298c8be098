import { onReconnect } from './network'

const RETRY_MS = 5000

function waitForRetry(): Promise<void> {
  return new Promise((resolve) => {
    const finish = () => {
      clearTimeout(timer)
      unsubscribe()
      resolve()
    }
    const timer = setTimeout(finish, RETRY_MS)
    const unsubscribe = onReconnect(finish)
  })
}

/**
 * Loads a part of the app's code. In a browser this is a download, which may fail on a poor
 * network: it is retried until it succeeds, so that the caller does not fail.
 */
export async function importWithRetry<T>(load: () => Promise<T>): Promise<T> {
  for (;;) {
    try {
      return await load()
    } catch (error) {
      console.warn('A part of the app did not come:', error)
      await waitForRetry()
    }
  }
}
