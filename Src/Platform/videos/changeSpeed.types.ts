/** A new file that plays `speed` times as fast, from 0.25 to 4. Throws: send the original then. */
export type ChangeSpeed = (address: string, speed: number) => Promise<string>
