export interface Position {
  latitude: number
  longitude: number
}

interface PositionLimits {
  /** Default: 15000. */
  timeoutMs?: number
  /** Maximum age of a cached position. Default: 0, so the position is always new. */
  maxAgeMs?: number
}

/** Asks for the permission itself. Rejects with "refused" without it, "failed" on other errors. */
export type CurrentPosition = (limits?: PositionLimits) => Promise<Position>
