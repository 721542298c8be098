import type { StartApp } from './start.types'

/** At once: the system looks for the registered app as soon as the bundle has run. */
export const startApp: StartApp = (start) => start()
