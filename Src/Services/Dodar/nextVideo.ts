import { createListeners } from '@/Platform/listeners'
import { getNetworkQuality } from '@/Services/networkQuality'

/** How long a list must stand still before its next video is preloaded. */
const PRELOAD_DELAY_MS = 600

let scheduledUrl: string | undefined
let preloadUrl: string | undefined
let timer: ReturnType<typeof setTimeout> | undefined
const listeners = createListeners()

function setPreloadUrl(url: string | undefined) {
  if (preloadUrl === url) return
  preloadUrl = url
  listeners.notify()
}

/**
 * Sets the video that is probably next in the visible list; called whenever other rows come into
 * view. Once the list stands still, the player of that video loads its beginning. On a slow network
 * nothing is preloaded, to leave the bandwidth to the video that plays.
 */
export function schedulePreload(url: string | undefined): void {
  scheduledUrl = url
  clearTimeout(timer)
  if (url !== preloadUrl) setPreloadUrl(undefined)
  if (!url || url === preloadUrl) return
  timer = setTimeout(async () => {
    const isSlow = (await getNetworkQuality()) === 'low'
    if (scheduledUrl === url) setPreloadUrl(isSlow ? undefined : url)
  }, PRELOAD_DELAY_MS)
}

export const nextVideo = (): string | undefined => preloadUrl

export const onNextVideo = listeners.add
