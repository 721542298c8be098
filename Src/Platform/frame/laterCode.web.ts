import type { LaterCode } from './laterCode.types'

/** The build sets this when it divides the first file; see scripts/bundle/splitFirstFile.js. */
declare global {
  var loadSecondFile: (() => Promise<void>) | undefined
}

export const laterCode: LaterCode = async () => globalThis.loadSecondFile?.()
