/** The camera obeys these states; what it reports leads from one to the next. */
export type Recording =
  | { name: 'ready' }
  | { name: 'countingDown'; left: number }
  /** The camera was told to record, and does not yet. */
  | { name: 'starting' }
  | { name: 'recording' }
  | { name: 'stopping' }
  /** The clip, or a video from the gallery, goes on to the preview. */
  | { name: 'handingOver' }

export type RecordingStep =
  | { type: 'pressed'; canRecord: boolean; countdown: number }
  | { type: 'secondPassed' }
  | { type: 'timerOff' }
  | { type: 'started' }
  /** The longest length is reached, or the sound has ended. */
  | { type: 'timeUp' }
  | { type: 'recorded' | 'failed' }
  | { type: 'choosing' | 'notChosen' }
  /** The screen is seen again, or no longer. */
  | { type: 'cameBack' | 'left' }

export const READY: Recording = { name: 'ready' }

/** A step that does not fit the state, such as the report of a run that was given up, changes nothing. */
export function recording(state: Recording, step: RecordingStep): Recording {
  switch (step.type) {
    case 'pressed':
      if (isFilming(state)) return { name: 'stopping' }
      if (state.name === 'countingDown') return READY
      if (state.name !== 'ready' || !step.canRecord) return state
      return step.countdown > 0
        ? { name: 'countingDown', left: step.countdown }
        : { name: 'starting' }
    case 'secondPassed':
      if (state.name !== 'countingDown') return state
      return state.left > 1 ? { name: 'countingDown', left: state.left - 1 } : { name: 'starting' }
    case 'started':
      return state.name === 'starting' ? { name: 'recording' } : state
    case 'timerOff':
      return state.name === 'countingDown' ? READY : state
    case 'timeUp':
      return state.name === 'recording' ? { name: 'stopping' } : state
    case 'recorded':
      return isRunning(state) ? { name: 'handingOver' } : state
    case 'failed':
      return isRunning(state) ? READY : state
    case 'choosing':
      return state.name === 'ready' || state.name === 'countingDown'
        ? { name: 'handingOver' }
        : state
    case 'notChosen':
    case 'cameBack':
      return state.name === 'handingOver' ? READY : state
    case 'left':
      // A recording under way ends with what there is of it: nothing is lost.
      if (state.name === 'countingDown') return READY
      return isFilming(state) ? { name: 'stopping' } : state
  }
}

const isFilming = ({ name }: Recording) => name === 'starting' || name === 'recording'

/** The camera is at work, and its clip still to come. */
export const isRunning = (state: Recording) => isFilming(state) || state.name === 'stopping'

/** The sound ends a recording too; one that is shorter than a second counts as one. */
export const longestSec = (chosenSec: number, soundSec?: number): number =>
  soundSec && soundSec > 0 ? Math.max(1, Math.min(chosenSec, Math.ceil(soundSec))) : chosenSec

const SCALE_FULL_ZOOM = 3
const CLOSED = 2 / 3

/**
 * Fingers three times as far apart as at first reach the most, two thirds as far the least; where
 * they began it stays as it was.
 */
export function zoomAt(scale: number, from: number, { min, max }: { min: number; max: number }) {
  'worklet'
  const way =
    scale >= 1
      ? Math.min(1, (scale - 1) / (SCALE_FULL_ZOOM - 1))
      : Math.max(-1, (scale - 1) / (1 - CLOSED))
  const zoom = way >= 0 ? from + (max - from) * way : from + (from - min) * way
  return Math.min(max, Math.max(min, zoom))
}
