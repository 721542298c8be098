import type { StartApp } from './start.types'

/**
 * Calls `start` only after the bundle has run: the first screen appears a third sooner. React
 * Native for Web tries CSS rules that the browser rejects, and for each error's stack trace the
 * browser parses all functions on the stack. While the bundle is still running, that is all code.
 */
export const startApp: StartApp = (start) => queueMicrotask(start)
