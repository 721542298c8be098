import { createListeners } from '@/Platform/listeners'
import { getNetworkQuality } from '@/Services/networkQuality'

/** Nobody stops for a video while they fling through a list. */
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
 * Names the video that is probably next in the list on the screen, each time other rows are in view.
 * Once the list stands still, its card gets a player that loads the beginning and waits. A slow network
 * is left to what already plays.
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
