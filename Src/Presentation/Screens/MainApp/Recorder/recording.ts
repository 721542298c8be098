/** The recorder's state. "starting" and "stopping": the camera has yet to confirm the command. */
export type Recording =
  | { name: 'ready' }
  | { name: 'countingDown'; secondsLeft: number }
  /** The camera was told to record but has not begun yet. */
  | { name: 'starting' }
  | { name: 'recording' }
  | { name: 'stopping' }
  /** The gallery is open, or the preview is about to open with the recorded or chosen video. */
  | { name: 'handingOver' }

export type RecordingStep =
  | { type: 'pressed'; canRecord: boolean; countdown: number }
  | { type: 'secondPassed' }
  | { type: 'timerOff' }
  | { type: 'started' }
  /** The chosen sound has ended. */
  | { type: 'timeUp' }
  | { type: 'recorded' | 'failed' }
  | { type: 'choosing' | 'notChosen' }
  /** "cameBack": the recorder's screen has the focus. "left": another screen or app hides it. */
  | { type: 'cameBack' | 'left' }

export const READY: Recording = { name: 'ready' }

/** Returns the next state. Ignores steps that do not fit, such as a late report by the camera. */
export function recordingReducer(state: Recording, step: RecordingStep): Recording {
  switch (step.type) {
    case 'pressed':
      if (isFilming(state)) return { name: 'stopping' }
      if (state.name === 'countingDown') return READY
      if (state.name !== 'ready' || !step.canRecord) return state
      return step.countdown > 0
        ? { name: 'countingDown', secondsLeft: step.countdown }
        : { name: 'starting' }
    case 'secondPassed':
      if (state.name !== 'countingDown') return state
      return state.secondsLeft > 1
        ? { name: 'countingDown', secondsLeft: state.secondsLeft - 1 }
        : { name: 'starting' }
    case 'started':
      return state.name === 'starting' ? { name: 'recording' } : state
    case 'timerOff':
      return state.name === 'countingDown' ? READY : state
    case 'timeUp':
      return state.name === 'recording' ? { name: 'stopping' } : state
    case 'recorded':
      return isCameraBusy(state) ? { name: 'handingOver' } : state
    case 'failed':
      return isCameraBusy(state) ? READY : state
    case 'choosing':
      return state.name === 'ready' || state.name === 'countingDown'
        ? { name: 'handingOver' }
        : state
    case 'notChosen':
    case 'cameBack':
      return state.name === 'handingOver' ? READY : state
    case 'left':
      // Leaving the recorder cancels a countdown. A recording only ends early: its clip is kept.
      if (state.name === 'countingDown') return READY
      return isFilming(state) ? { name: 'stopping' } : state
  }
}

const isFilming = ({ name }: Recording) => name === 'starting' || name === 'recording'

/** Whether a recording has been started and its clip has not arrived yet. */
export const isCameraBusy = (state: Recording) => isFilming(state) || state.name === 'stopping'

/** The chosen maximum length of a recording, or its sound's length (rounded up) if shorter. */
export const maxRecordingSec = (chosenSec: number, soundSec?: number): number =>
  soundSec && soundSec > 0 ? Math.max(1, Math.min(chosenSec, Math.ceil(soundSec))) : chosenSec

const SCALE_FULL_ZOOM = 3
const SCALE_MIN_ZOOM = 2 / 3

/**
 * The zoom for a pinch. `scale`: the distance between the fingers, relative to its start. 3 gives
 * the maximum zoom, 2/3 the minimum, and 1 leaves the zoom at `startZoom`.
 */
export function zoomAt(
  scale: number,
  startZoom: number,
  { min, max }: { min: number; max: number },
) {
  'worklet'
  const shift =
    scale >= 1
      ? Math.min(1, (scale - 1) / (SCALE_FULL_ZOOM - 1))
      : Math.max(-1, (scale - 1) / (1 - SCALE_MIN_ZOOM))
  const zoom =
    shift >= 0 ? startZoom + (max - startZoom) * shift : startZoom + (startZoom - min) * shift
  return Math.min(max, Math.max(min, zoom))
}
