import type { LaterCode } from './loadLaterCode.types'

/** Exists if the build has split the main bundle in two: see scripts/bundle/splitFirstFile.js. */
declare global {
  var loadSecondFile: (() => Promise<void>) | undefined
}

export const loadLaterCode: LaterCode = async () => globalThis.loadSecondFile?.()
