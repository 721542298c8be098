import { networkState, onReconnect } from '@/Platform/network/network'

const CHECK_MS = 15_000

export const isOffline = async (): Promise<boolean> => (await networkState()).type === 'none'

export const pause = (ms: number, signal: AbortSignal): Promise<void> =>
  new Promise((resolve) => {
    const end = () => {
      clearTimeout(timer)
      signal.removeEventListener('abort', end)
      resolve()
    }
    const timer = setTimeout(end, ms)
    signal.addEventListener('abort', end)
  })

/** Waits until the phone is online, however long that takes, or until `signal` aborts. */
export async function untilOnline(signal: AbortSignal, onOffline: () => void): Promise<void> {
  while (!signal.aborted && (await isOffline())) {
    onOffline()
    const back = new AbortController()
    const stop = () => back.abort()
    const endListening = onReconnect(stop)
    signal.addEventListener('abort', stop)
    await pause(CHECK_MS, back.signal)
    endListening()
    signal.removeEventListener('abort', stop)
  }
}

/** Throws if the upload was stopped. React Native's signals have no `throwIfAborted`. */
export function expectRunning(signal: AbortSignal): void {
  if (signal.aborted) throw new Error('This upload was stopped.')
}
