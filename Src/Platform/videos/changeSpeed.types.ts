/** Makes a copy that plays `speed` times as fast (0.25 to 4). If it throws, use the original. */
export type ChangeSpeed = (url: string, speed: number) => Promise<string>
