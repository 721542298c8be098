/** Calls `start`, which starts the app, as early as the platform allows. */
export type StartApp = (start: () => void) => void
