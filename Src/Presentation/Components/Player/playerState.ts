import type { VideoProblem } from '@/Platform/players/Video.types'

/**
 * `loading`: no frame yet. `showing`: there is a frame, playing or paused. `waiting`: the player
 * failed, and a new one starts at `retryAt` or earlier. `gone`: the video cannot be played.
 */
export type PlayerPhase = 'loading' | 'showing' | 'waiting' | 'gone'

export interface PlayerState {
  phase: PlayerPhase
  /** Number of the current player. Each new player gets a higher number. */
  playerNumber: number
  /** Whether the video should be playing: false while it is paused or out of view. */
  shouldPlay: boolean
  /** The video should be playing, but its position has not changed for a while. */
  isSlow: boolean
  positionSec: number
  durationSec: number
  /** Time of the last progress, or of a change such as a seek. A stall is measured from here. */
  progressAt: number
  /** How many players in a row were replaced without progress. Later ones get more time. */
  attempts: number
  /** How often the file was missing or unplayable. Never reset, as such files rarely recover. */
  mediaErrors: number
  retryAt?: number
  isOffline: boolean
}

export type PlayerEvent =
  | { type: 'wanted'; shouldPlay: boolean }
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

export const INITIAL_STATE: PlayerState = {
  phase: 'loading',
  playerNumber: 0,
  shouldPlay: false,
  isSlow: false,
  positionSec: 0,
  durationSec: 0,
  progressAt: 0,
  attempts: 0,
  mediaErrors: 0,
  isOffline: false,
}

const SLOW_MS = 3000
const FIRST_FRAME_MS = 6000
const STALL_MS = 9000
const MAX_MEDIA_ERRORS = 5
const RETRY_MS = { media: 250, network: 2000 }
const MAX_RETRY_MS = 30_000
/** A smaller change is no movement: paused players report slightly different positions. */
const MIN_MOVE_SEC = 0.03

const backOffMs = (ms: number, times: number) => ms * 2 ** Math.min(times, 4)

/** How long the video may stand still before a new player replaces the current one. */
const maxStallMs = ({ phase, attempts }: PlayerState) =>
  backOffMs(phase === 'loading' ? FIRST_FRAME_MS : STALL_MS, attempts)

const startNewPlayer = (state: PlayerState, now: number): PlayerState => ({
  ...state,
  phase: 'loading',
  playerNumber: state.playerNumber + 1,
  attempts: state.attempts + 1,
  progressAt: now,
  retryAt: undefined,
})

const recordProgress = (state: PlayerState, now: number): PlayerState => ({
  ...state,
  phase: 'showing',
  progressAt: now,
  isSlow: false,
  isOffline: false,
  attempts: 0,
})

function handleFailure(state: PlayerState, kind: VideoProblem['kind'], now: number): PlayerState {
  const mediaErrors = state.mediaErrors + Number(kind === 'media')
  if (mediaErrors >= MAX_MEDIA_ERRORS) return { ...state, phase: 'gone', mediaErrors }
  const waitMs = backOffMs(RETRY_MS[kind], kind === 'media' ? mediaErrors - 1 : state.attempts)
  return {
    ...state,
    phase: 'waiting',
    mediaErrors,
    retryAt: now + Math.min(waitMs, MAX_RETRY_MS),
    isOffline: kind === 'network',
  }
}

function checkForStall(state: PlayerState, now: number): PlayerState {
  if (state.phase === 'waiting')
    return now >= (state.retryAt ?? 0) ? startNewPlayer(state, now) : state
  if (!state.shouldPlay) return state
  const stalledMs = now - state.progressAt
  if (stalledMs >= maxStallMs(state)) return startNewPlayer({ ...state, isSlow: true }, now)
  return stalledMs >= SLOW_MS && !state.isSlow ? { ...state, isSlow: true } : state
}

/**
 * `wanted`: the video should play or pause. `pictured`: its first frame is shown. `at`: it has
 * played up to there. `sought`: the user has jumped there. `checked`: a stall may have begun.
 */
export function nextPlayerState(state: PlayerState, event: PlayerEvent, now: number): PlayerState {
  if (state.phase === 'gone') return state
  switch (event.type) {
    case 'wanted':
      return { ...state, shouldPlay: event.shouldPlay, progressAt: now, isSlow: false }
    case 'loaded':
      return { ...state, durationSec: event.durationSec, progressAt: now }
    case 'pictured':
      return { ...state, phase: 'showing', progressAt: now }
    case 'at':
      return Math.abs(event.sec - state.positionSec) > MIN_MOVE_SEC
        ? { ...recordProgress(state, now), positionSec: event.sec }
        : state
    case 'sought':
      return { ...state, positionSec: event.sec, progressAt: now }
    case 'ended':
      return { ...recordProgress(state, now), positionSec: 0 }
    case 'failed':
      return handleFailure(state, event.kind, now)
    case 'released':
      return { ...startNewPlayer(state, now), attempts: 0, isSlow: false, shouldPlay: false }
    case 'reconnected':
      return state.phase === 'waiting' || state.isSlow
        ? { ...startNewPlayer(state, now), attempts: 0 }
        : state
    case 'checked':
      return checkForStall(state, now)
  }
}

/** When to check next; `undefined`: no need, as the video is not meant to play or was given up. */
export function nextCheckAt(state: PlayerState): number | undefined {
  if (state.phase === 'waiting') return state.retryAt
  if (state.phase === 'gone' || !state.shouldPlay) return undefined
  return state.progressAt + (state.isSlow ? maxStallMs(state) : SLOW_MS)
}
