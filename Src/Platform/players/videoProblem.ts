import type { VideoProblem } from './Video.types'

/** Answers of a server that asks for patience. */
export const BUSY = [408, 429]

const BAD_MEDIA =
  /\b4(?!08|29)\d\d\b|extractor|decoder|parser|malformed|unsupported|no such file|filenotfound/i

/** Players tell in words only whether trying again can help. */
export function videoProblem(message: string): VideoProblem {
  return { kind: BAD_MEDIA.test(message) ? 'media' : 'network', message }
}
