import { warmVideo } from '@/Platform/players/warmVideo'
import { getNetworkQuality } from './networkQuality'

/** Nobody stops for a video while they fling through a list. */
const REST_MS = 600
const MOST_WARMED = 100

const warmed = new Set<string>()
let next: string | undefined
let timer: ReturnType<typeof setTimeout> | undefined
let end: (() => void) | undefined

/**
 * Loads the beginning of the video that is probably next, once the list stands still. There is one at
 * a time: another address ends the former. A slow network is left to what already plays.
 */
export function warmNextVideo(address: string | undefined): void {
  if (address === next) return
  next = address
  clearTimeout(timer)
  end?.()
  end = undefined
  if (!address || warmed.has(address)) return
  timer = setTimeout(async () => {
    if ((await getNetworkQuality()) === 'low' || next !== address) return
    warmed.add(address)
    const [oldest] = warmed
    if (warmed.size > MOST_WARMED && oldest) warmed.delete(oldest)
    end = warmVideo(address)
  }, REST_MS)
}
