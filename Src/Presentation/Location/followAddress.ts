export interface Point {
  lat: number
  lng: number
}

/** How long a confirmation waits for the address of the point that it confirms. */
const PATIENCE_MS = 5000

interface AddressFollower {
  /** Looks up the address of the point that counts from now on. */
  follow(point: Point): void
  /** Nothing more is told. */
  stop(): void
  /** The address of the latest point; nothing when it has none or comes too late. */
  settle(): Promise<string | undefined>
}

/** Tells the address of the latest point only: late answers for earlier ones are dropped. */
export function followAddress(
  lookUp: (point: Point) => Promise<string>,
  onAddress: (address: string) => void,
  onFailure: (error: unknown) => void = () => {},
): AddressFollower {
  let latest: Promise<string> | undefined
  return {
    follow(point) {
      const answer = lookUp(point)
      latest = answer
      answer.then(
        (address) => latest === answer && onAddress(address),
        (error) => latest === answer && onFailure(error),
      )
    },
    stop() {
      latest = undefined
    },
    async settle() {
      const tooLate = new Promise<undefined>((resolve) => setTimeout(resolve, PATIENCE_MS))
      return Promise.race([latest?.catch(() => undefined), tooLate])
    },
  }
}
