import type { VideoProblem } from './Video.types'

/** The 4xx status codes after which a retry can help. */
export const RETRYABLE_STATUS = [408, 429]

const BAD_MEDIA =
  /\b4(?!08|29)\d\d\b|extractor|decoder|parser|malformed|unsupported|no such file|filenotfound/i

/** Guesses from a player's message whether a retry can help ("network") or not ("media"). */
export function toVideoProblem(message: string): VideoProblem {
  return { kind: BAD_MEDIA.test(message) ? 'media' : 'network', message }
}
