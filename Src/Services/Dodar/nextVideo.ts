import { createListeners } from '@/Platform/listeners'
import { getNetworkQuality } from '@/Services/networkQuality'

/** How long a list must stand still before its next video is preloaded. */
const REST_MS = 600

let expected: string | undefined
let next: string | undefined
let timer: ReturnType<typeof setTimeout> | undefined
const listeners = createListeners()

function change(address: string | undefined) {
  if (next === address) return
  next = address
  listeners.notify()
}

/**
 * Sets the video that is probably next in the visible list; called whenever other rows come into
 * view. Once the list stands still, the player of that video loads its beginning. On a slow network
 * nothing is preloaded, to leave the bandwidth to the video that plays.
 */
export function expectVideo(address: string | undefined): void {
  expected = address
  clearTimeout(timer)
  if (address !== next) change(undefined)
  if (!address || address === next) return
  timer = setTimeout(async () => {
    const isSlow = (await getNetworkQuality()) === 'low'
    if (expected === address) change(isSlow ? undefined : address)
  }, REST_MS)
}

export const nextVideo = (): string | undefined => next

export const onNextVideo = listeners.add
