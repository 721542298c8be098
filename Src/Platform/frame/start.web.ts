import type { StartApp } from './start.types'

/**
 * Right after the bundle has run. The style sheets try out rules that only other browsers know, and
 * to tell where such an error came from the browser reads every function on the way there again:
 * within the bundle's own run that is all the code, a third of the time to the first screen.
 */
export const startApp: StartApp = (start) => queueMicrotask(start)
