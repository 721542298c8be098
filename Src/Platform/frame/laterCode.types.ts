/** Brings the code that no first screen needs. It fails without a network, and can be asked again. */
export type LaterCode = () => Promise<void>
