import { type NetworkState, networkState } from '@/Platform/network/network'

type NetworkQuality = 'low' | 'medium' | 'high'

const KEPT_MS = 30_000

let last: { network: NetworkState; readAt: number } | undefined

/** Asked at most twice a minute. */
async function network(now = Date.now()): Promise<NetworkState> {
  if (last && now - last.readAt < KEPT_MS) return last.network
  const read = await networkState().catch(() => ({ type: 'other' }) as const)
  last = { network: read, readAt: now }
  return read
}

const isHome = ({ type }: NetworkState) => type === 'wifi' || type === 'ethernet'

/** What the phone's connection is good for. */
export async function getNetworkQuality(now?: number): Promise<NetworkQuality> {
  const state = await network(now)
  if (isHome(state)) return 'high'
  if (state.type !== 'cellular') return 'medium'
  return state.generation === '2g' ? 'low' : state.generation === '3g' ? 'medium' : 'high'
}

/** Whether people pay for what they load, as far as the phone knows. */
export const isDataPaid = async (): Promise<boolean> => !isHome(await network())
