/** Runs what starts the app, as early as the place allows. */
export type StartApp = (start: () => void) => void
