/** Resolves once the code is there that no first screen needs. */
export type LaterCode = () => Promise<void>
