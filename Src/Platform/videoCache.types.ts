/** Limits what videos may take on the phone's disk. Once, before the first player. */
export type SetVideoCache = (bytes: number) => Promise<void>
