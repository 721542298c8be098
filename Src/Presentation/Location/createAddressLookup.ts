export interface Point {
  lat: number
  lng: number
}

/** How long `waitForLatest` waits for the address of the latest point. */
const TIMEOUT_MS = 5000

interface AddressLookup {
  /** Looks up the address of a new point, which replaces the previous one. */
  request(point: Point): void
  /** Ignores the lookup in flight. */
  stop(): void
  /** Resolves to the address of the latest point; `undefined` if none is found in time. */
  waitForLatest(): Promise<string | undefined>
}

/** Reports the address of the latest point only: late responses for earlier points are dropped. */
export function createAddressLookup(
  lookUp: (point: Point) => Promise<string>,
  onAddress: (address: string) => void,
  onFailure: (error: unknown) => void = () => {},
): AddressLookup {
  let latest: Promise<string> | undefined
  return {
    request(point) {
      const lookup = lookUp(point)
      latest = lookup
      lookup.then(
        (address) => latest === lookup && onAddress(address),
        (error) => latest === lookup && onFailure(error),
      )
    },
    stop() {
      latest = undefined
    },
    async waitForLatest() {
      const timeout = new Promise<undefined>((resolve) => setTimeout(resolve, TIMEOUT_MS))
      return Promise.race([latest?.catch(() => undefined), timeout])
    },
  }
}
