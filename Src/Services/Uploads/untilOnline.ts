import { networkState, onReconnect } from '@/Platform/network/network'

const CHECK_INTERVAL_MS = 15_000

export const isOffline = async (): Promise<boolean> => (await networkState()).type === 'none'

/** Resolves after this time, or at once when `signal` aborts. */
export const sleep = (ms: number, signal: AbortSignal): Promise<void> =>
  new Promise((resolve) => {
    const finish = () => {
      clearTimeout(timer)
      signal.removeEventListener('abort', finish)
      resolve()
    }
    const timer = setTimeout(finish, ms)
    signal.addEventListener('abort', finish)
  })

/** Waits until the phone is online, however long that takes, or until `signal` aborts. */
export async function waitUntilOnline(signal: AbortSignal, onOffline: () => void): Promise<void> {
  while (!signal.aborted && (await isOffline())) {
    onOffline()
    const waitController = new AbortController()
    const stopWaiting = () => waitController.abort()
    const unsubscribe = onReconnect(stopWaiting)
    signal.addEventListener('abort', stopWaiting)
    await sleep(CHECK_INTERVAL_MS, waitController.signal)
    unsubscribe()
    signal.removeEventListener('abort', stopWaiting)
  }
}

/** Throws if the upload was stopped. React Native's signals have no `throwIfAborted`. */
export function throwIfAborted(signal: AbortSignal): void {
  if (signal.aborted) throw new Error('This upload was stopped.')
}
