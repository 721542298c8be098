/** Loads the code that the start does not need. If it rejects, call it again to retry. */
export type LaterCode = () => Promise<void>
