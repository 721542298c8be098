export interface NetworkState {
  type: 'wifi' | 'ethernet' | 'cellular' | 'other' | 'none'
  generation?: '2g' | '3g' | '4g' | '5g'
}

export type ReadNetworkState = () => Promise<NetworkState>
