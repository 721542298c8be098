export interface Position {
  latitude: number
  longitude: number
}

interface PositionLimits {
  /** 15000 when absent. */
  timeoutMs?: number
  /** How old a known position may be; 0 when absent. */
  maxAgeMs?: number
}

/** Asks for the permission itself. Fails with "refused", else with "failed". */
export type CurrentPosition = (limits?: PositionLimits) => Promise<Position>
