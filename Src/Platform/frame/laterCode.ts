import type { LaterCode } from './laterCode.types'

/** It came with the app. */
export const laterCode: LaterCode = async () => {}
