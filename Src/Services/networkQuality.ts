import { type NetworkState, networkState } from '@/Platform/network/network'

type NetworkQuality = 'low' | 'medium' | 'high'

const KEPT_MS = 30_000

let last: { network: NetworkState; readAt: number } | undefined

/** The state of the network, cached for 30 seconds. */
async function network(now = Date.now()): Promise<NetworkState> {
  if (last && now - last.readAt < KEPT_MS) return last.network
  const read = await networkState().catch(() => ({ type: 'other' }) as const)
  last = { network: read, readAt: now }
  return read
}

const isHome = ({ type }: NetworkState) => type === 'wifi' || type === 'ethernet'

/** How fast the connection probably is, judged by its type. */
export async function getNetworkQuality(now?: number): Promise<NetworkQuality> {
  const state = await network(now)
  if (isHome(state)) return 'high'
  if (state.type !== 'cellular') return 'medium'
  return state.generation === '2g' ? 'low' : state.generation === '3g' ? 'medium' : 'high'
}

/** Whether traffic may cost money: true unless the phone is on Wi-Fi or a cable. */
export const isDataPaid = async (): Promise<boolean> => !isHome(await network())
