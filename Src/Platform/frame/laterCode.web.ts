import type { LaterCode } from './laterCode.types'

/** The build sets this when it divides the first file; see scripts/splitFirstFile.js. */
declare global {
  var laterCode: Promise<void> | undefined
}

export const laterCode: LaterCode = async () => globalThis.laterCode
