import { type NetworkState, networkState } from '@/Platform/network/network'

type NetworkQuality = 'low' | 'medium' | 'high'

const CACHE_MS = 30_000

let cached: { network: NetworkState; readAt: number } | undefined

/** The state of the network, cached for 30 seconds. */
async function loadNetworkState(now = Date.now()): Promise<NetworkState> {
  if (cached && now - cached.readAt < CACHE_MS) return cached.network
  const state = await networkState().catch(() => ({ type: 'other' }) as const)
  cached = { network: state, readAt: now }
  return state
}

const isUnmetered = ({ type }: NetworkState) => type === 'wifi' || type === 'ethernet'

/** How fast the connection probably is, judged by its type. */
export async function getNetworkQuality(now?: number): Promise<NetworkQuality> {
  const state = await loadNetworkState(now)
  if (isUnmetered(state)) return 'high'
  if (state.type !== 'cellular') return 'medium'
  return state.generation === '2g' ? 'low' : state.generation === '3g' ? 'medium' : 'high'
}

/** Whether traffic may cost money: true unless the phone is on Wi-Fi or a cable. */
export const isNetworkMetered = async (): Promise<boolean> => !isUnmetered(await loadNetworkState())
