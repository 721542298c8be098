import type { LaterCode } from './loadLaterCode.types'

/** Nothing to load: on a phone all code is part of the app. */
export const loadLaterCode: LaterCode = async () => {}
