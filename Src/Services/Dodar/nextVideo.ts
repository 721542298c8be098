import { createListeners } from '@/Platform/listeners'
import { getNetworkQuality } from '@/Services/networkQuality'

/** How long a list must stand still before its next video is preloaded. */
const PRELOAD_DELAY_MS = 600

let expectedUrl: string | undefined
let nextUrl: string | undefined
let timer: ReturnType<typeof setTimeout> | undefined
const listeners = createListeners()

function setNextUrl(url: string | undefined) {
  if (nextUrl === url) return
  nextUrl = url
  listeners.notify()
}

/**
 * Sets the video that is probably next in the visible list; called whenever other rows come into
 * view. Once the list stands still, the player of that video loads its beginning. On a slow network
 * nothing is preloaded, to leave the bandwidth to the video that plays.
 */
export function expectVideo(url: string | undefined): void {
  expectedUrl = url
  clearTimeout(timer)
  if (url !== nextUrl) setNextUrl(undefined)
  if (!url || url === nextUrl) return
  timer = setTimeout(async () => {
    const isSlow = (await getNetworkQuality()) === 'low'
    if (expectedUrl === url) setNextUrl(isSlow ? undefined : url)
  }, PRELOAD_DELAY_MS)
}

export const nextVideo = (): string | undefined => nextUrl

export const onNextVideo = listeners.add
