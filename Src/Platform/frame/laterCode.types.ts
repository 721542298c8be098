/** Brings the code that no first screen needs. */
export type LaterCode = () => Promise<void>
