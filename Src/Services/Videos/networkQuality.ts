import { networkState } from '@/Platform/network/network'

export type NetworkQuality = 'low' | 'medium' | 'high'

const KEPT_MS = 30_000

let last: { quality: NetworkQuality; readAt: number } | undefined

async function read(): Promise<NetworkQuality> {
  const { type, generation } = await networkState()
  if (type === 'wifi' || type === 'ethernet') return 'high'
  if (type !== 'cellular') return 'medium'
  return generation === '2g' ? 'low' : generation === '3g' ? 'medium' : 'high'
}

/** What the phone's connection is good for. Asked at most twice a minute. */
export async function getNetworkQuality(now = Date.now()): Promise<NetworkQuality> {
  if (last && now - last.readAt < KEPT_MS) return last.quality
  const quality = await read().catch(() => 'medium' as const)
  last = { quality, readAt: now }
  return quality
}
