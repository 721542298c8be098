export interface NetworkState {
  type: 'wifi' | 'ethernet' | 'cellular' | 'other' | 'none'
  generation?: '2g' | '3g' | '4g' | '5g'
}

export type ReadNetworkState = () => Promise<NetworkState>

/** Tells each time that the phone has found a network again, until the answer is called. */
export type OnReconnect = (listener: () => void) => () => void
