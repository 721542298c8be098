import { configure, fetch } from '@react-native-community/netinfo'
import type { NetworkState, ReadNetworkState } from './network.types'

export type { NetworkState } from './network.types'

const KNOWN = ['wifi', 'ethernet', 'cellular', 'none'] as const
let configured = false

export const networkState: ReadNetworkState = async () => {
  if (!configured) {
    configured = true
    // Without this the package asks a server of its own choice again and again.
    configure({ reachabilityShouldRun: () => false })
  }
  try {
    const { type, details } = await fetch()
    const generation = details && 'cellularGeneration' in details && details.cellularGeneration
    return {
      type: KNOWN.find((known) => known === type) ?? 'other',
      ...(generation && { generation }),
    }
  } catch {
    return { type: 'other' } satisfies NetworkState
  }
}
