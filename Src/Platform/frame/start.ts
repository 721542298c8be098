import type { StartApp } from './start.types'

/** Calls `start` at once: Android looks for the registered app as soon as the bundle has run. */
export const startApp: StartApp = (start) => start()
