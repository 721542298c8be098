import { addEventListener, configure, fetch } from '@react-native-community/netinfo'
import type { OnReconnect, ReadNetworkState } from './network.types'

export type { NetworkState } from './network.types'

const TYPES = ['wifi', 'ethernet', 'cellular', 'none'] as const
const GENERATIONS = ['2g', '3g', '4g', '5g'] as const
let configured = false

function prepare() {
  if (configured) return
  configured = true
  // Otherwise the package checks the connection by calling a Google server again and again.
  configure({ reachabilityShouldRun: () => false })
}

export const onReconnect: OnReconnect = (listener) => {
  prepare()
  let wasConnected: boolean | null = null
  return addEventListener(({ isConnected }) => {
    if (isConnected && wasConnected === false) listener()
    wasConnected = isConnected
  })
}

export const networkState: ReadNetworkState = async () => {
  prepare()
  try {
    const { type, details } = await fetch()
    const generation =
      details && 'cellularGeneration' in details ? details.cellularGeneration : null
    return {
      type: TYPES.find((known) => known === type) ?? 'other',
      generation: GENERATIONS.find((known) => known === generation),
    }
  } catch {
    return { type: 'other' }
  }
}
