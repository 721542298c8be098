import type { VideoProblem } from '@/Platform/players/Video.types'

/**
 * The life of one video's player. "loading": there is no picture yet. "showing": there is one, be it
 * moving or not. "waiting": it failed, and another player tries at `retryAt`. "gone": it cannot be
 * played at all.
 */
export type PlayerPhase = 'loading' | 'showing' | 'waiting' | 'gone'

export interface PlayerLife {
  phase: PlayerPhase
  /** Counts the players: another number is another player. */
  player: number
  /** Whether it is meant to move: it is in view, and nobody has paused it. */
  isWanted: boolean
  /** It is meant to move and has not for a while. */
  isSlow: boolean
  positionSec: number
  durationSec: number
  /** When it last moved, or was last told to. */
  movedAt: number
  /** Players since it last moved. Each gets more time than the one before. */
  attempts: number
  /** How often the video itself was at fault. That does not heal, so it is never forgotten. */
  faults: number
  retryAt?: number
  isOffline: boolean
}

export type PlayerEvent =
  | { type: 'wanted'; on: boolean }
  | { type: 'loaded'; durationSec: number }
  | { type: 'pictured' }
  | { type: 'at'; sec: number }
  | { type: 'sought'; sec: number }
  | { type: 'ended' }
  | { type: 'failed'; kind: VideoProblem['kind'] }
  /** Its place was given to another video. */
  | { type: 'released' }
  | { type: 'reconnected' }
  | { type: 'checked' }

export const NEW_LIFE: PlayerLife = {
  phase: 'loading',
  player: 0,
  isWanted: false,
  isSlow: false,
  positionSec: 0,
  durationSec: 0,
  movedAt: 0,
  attempts: 0,
  faults: 0,
  isOffline: false,
}

const SLOW_MS = 3000
const FIRST_PICTURE_MS = 6000
const STALL_MS = 9000
const MOST_FAULTS = 5
const RETRY_MS = { media: 250, network: 2000 }
const LONGEST_WAIT_MS = 30_000
/** Less is no movement: players report a resting position with small differences. */
const STEP_SEC = 0.03

const growing = (ms: number, times: number) => ms * 2 ** Math.min(times, 4)

/** How long it may stand still before another player takes over. */
const patience = ({ phase, attempts }: PlayerLife) =>
  growing(phase === 'loading' ? FIRST_PICTURE_MS : STALL_MS, attempts)

const another = (life: PlayerLife, now: number): PlayerLife => ({
  ...life,
  phase: 'loading',
  player: life.player + 1,
  attempts: life.attempts + 1,
  movedAt: now,
  retryAt: undefined,
})

const moved = (life: PlayerLife, now: number): PlayerLife => ({
  ...life,
  phase: 'showing',
  movedAt: now,
  isSlow: false,
  isOffline: false,
  attempts: 0,
})

function failed(life: PlayerLife, kind: VideoProblem['kind'], now: number): PlayerLife {
  const faults = life.faults + Number(kind === 'media')
  if (faults >= MOST_FAULTS) return { ...life, phase: 'gone', faults }
  const wait = growing(RETRY_MS[kind], kind === 'media' ? faults - 1 : life.attempts)
  return {
    ...life,
    phase: 'waiting',
    faults,
    retryAt: now + Math.min(wait, LONGEST_WAIT_MS),
    isOffline: kind === 'network',
  }
}

function checked(life: PlayerLife, now: number): PlayerLife {
  if (life.phase === 'waiting') return now >= (life.retryAt ?? 0) ? another(life, now) : life
  if (!life.isWanted) return life
  const still = now - life.movedAt
  if (still >= patience(life)) return another({ ...life, isSlow: true }, now)
  return still >= SLOW_MS && !life.isSlow ? { ...life, isSlow: true } : life
}

export function playerLife(life: PlayerLife, event: PlayerEvent, now: number): PlayerLife {
  if (life.phase === 'gone') return life
  switch (event.type) {
    case 'wanted':
      return { ...life, isWanted: event.on, movedAt: now, isSlow: false }
    case 'loaded':
      return { ...life, durationSec: event.durationSec, movedAt: now }
    case 'pictured':
      return { ...life, phase: 'showing', movedAt: now }
    case 'at':
      return Math.abs(event.sec - life.positionSec) > STEP_SEC
        ? { ...moved(life, now), positionSec: event.sec }
        : life
    case 'sought':
      return { ...life, positionSec: event.sec, movedAt: now }
    case 'ended':
      return { ...moved(life, now), positionSec: 0 }
    case 'failed':
      return failed(life, event.kind, now)
    case 'released':
      return { ...another(life, now), attempts: 0, isSlow: false, isWanted: false }
    case 'reconnected':
      return life.phase === 'waiting' || life.isSlow ? { ...another(life, now), attempts: 0 } : life
    case 'checked':
      return checked(life, now)
  }
}

/** When the next check has something to find; never, when only the player can change things. */
export function nextCheck(life: PlayerLife): number | undefined {
  if (life.phase === 'waiting') return life.retryAt
  if (life.phase === 'gone' || !life.isWanted) return undefined
  return life.movedAt + (life.isSlow ? patience(life) : SLOW_MS)
}
