export interface Point {
  lat: number
  lng: number
}

/** How long `settle` waits for the address of the latest point. */
const PATIENCE_MS = 5000

interface AddressFollower {
  /** Looks up the address of a new point, which replaces the previous one. */
  follow(point: Point): void
  /** Ignores the lookup in flight. */
  stop(): void
  /** Resolves to the address of the latest point; `undefined` if none is found in time. */
  settle(): Promise<string | undefined>
}

/** Reports the address of the latest point only: late responses for earlier points are dropped. */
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
