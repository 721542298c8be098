export interface NetworkState {
  type: 'wifi' | 'ethernet' | 'cellular' | 'other' | 'none'
  generation?: '2g' | '3g' | '4g' | '5g'
}

export type ReadNetworkState = () => Promise<NetworkState>

/** Calls `listener` each time the phone is back online. Returns a function that unsubscribes. */
export type OnReconnect = (listener: () => void) => () => void
