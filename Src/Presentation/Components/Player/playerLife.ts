import type { VideoProblem } from '@/Platform/players/Video.types'

/**
 * `loading`: no frame yet. `showing`: there is a frame, playing or paused. `waiting`: the player
 * failed, and a new one starts at `retryAt` or earlier. `gone`: the video cannot be played.
 */
export type PlayerPhase = 'loading' | 'showing' | 'waiting' | 'gone'

export interface PlayerLife {
  phase: PlayerPhase
  /** Number of the current player. Each new player gets a higher number. */
  player: number
  /** Whether the video should be playing: false while it is paused or out of view. */
  isWanted: boolean
  /** The video should be playing, but has not moved for a while. */
  isSlow: boolean
  positionSec: number
  durationSec: number
  /** Time of the last progress, or of a change such as a seek. A stall is measured from here. */
  movedAt: number
  /** How many players in a row were replaced without progress. Later ones get more time. */
  attempts: number
  /** How often the file was missing or unplayable. Never reset, as such files rarely recover. */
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
  /** The video lost its player, such as to another video. */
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
/** A smaller change is no movement: paused players report slightly different positions. */
const STEP_SEC = 0.03

const growing = (ms: number, times: number) => ms * 2 ** Math.min(times, 4)

/** How long the video may stand still before a new player replaces the current one. */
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

/** When to check next; `undefined`: no need, as the video is not meant to play or was given up. */
export function nextCheck(life: PlayerLife): number | undefined {
  if (life.phase === 'waiting') return life.retryAt
  if (life.phase === 'gone' || !life.isWanted) return undefined
  return life.movedAt + (life.isSlow ? patience(life) : SLOW_MS)
}
