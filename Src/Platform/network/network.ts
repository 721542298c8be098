import { addEventListener, configure, fetch } from '@react-native-community/netinfo'
import type { OnReconnect, ReadNetworkState } from './network.types'

export type { NetworkState } from './network.types'

const TYPES = ['wifi', 'ethernet', 'cellular', 'none'] as const
const GENERATIONS = ['2g', '3g', '4g', '5g'] as const
let isConfigured = false

function configureOnce() {
  if (isConfigured) return
  isConfigured = true
  // Otherwise the package checks the connection by calling a Google server again and again.
  configure({ reachabilityShouldRun: () => false })
}

export const onReconnect: OnReconnect = (listener) => {
  configureOnce()
  let wasConnected: boolean | null = null
  return addEventListener(({ isConnected }) => {
    if (isConnected && wasConnected === false) listener()
    wasConnected = isConnected
  })
}

export const networkState: ReadNetworkState = async () => {
  configureOnce()
  try {
    const { type, details } = await fetch()
    const generation =
      details && 'cellularGeneration' in details ? details.cellularGeneration : null
    return {
      type: TYPES.find((value) => value === type) ?? 'other',
      generation: GENERATIONS.find((value) => value === generation),
    }
  } catch {
    return { type: 'other' }
  }
}
