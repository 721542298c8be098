import { addToPhone } from '../phone/phone'
import type { NetworkState, OnReconnect, ReadNetworkState } from './network.types'

export type { NetworkState } from './network.types'

const TYPES = ['wifi', 'ethernet', 'cellular', 'none'] as const
let simulatedState: NetworkState | undefined

addToPhone({
  network(state) {
    simulatedState = state
  },
})

export const onReconnect: OnReconnect = (listener) => {
  window.addEventListener('online', listener)
  return () => window.removeEventListener('online', listener)
}

export const networkState: ReadNetworkState = async () => {
  if (simulatedState) return simulatedState
  if (!navigator.onLine) return { type: 'none' }
  // Only some browsers, mostly on phones, report the type of connection.
  const { connection } = navigator as { connection?: { type?: string } }
  return { type: TYPES.find((value) => value === connection?.type) ?? 'other' }
}
