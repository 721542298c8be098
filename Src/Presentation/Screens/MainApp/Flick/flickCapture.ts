/**
 * The state while a Flick is taken: first a photo with the current camera, then one with the other.
 * `side`: the camera that is on.
 */
interface FlickCapture {
  state: 'ready' | 'first' | 'second' | 'taken'
  side: Side
  /** In the order in which they were taken: the front camera's may be the first. */
  photos: string[]
  /** The number of the try. Late photos of an earlier try are ignored. */
  run: number
}

export type Side = 'back' | 'front'

export type CaptureStep =
  | { type: 'switched' }
  | { type: 'pressed' }
  | { type: 'photo'; run: number; fileUrl: string }
  | { type: 'failed'; run: number }

const otherSide = (side: Side): Side => (side === 'back' ? 'front' : 'back')

export const startCapture = (side: Side): FlickCapture => ({
  state: 'ready',
  side,
  photos: [],
  run: 0,
})

/** Returns the next state. `run` counts the tries: late results of an earlier one are ignored. */
export function flickCaptureReducer(capture: FlickCapture, step: CaptureStep): FlickCapture {
  const { state, side, photos, run } = capture
  if ('run' in step && (step.run !== run || state === 'taken' || state === 'ready')) return capture
  switch (step.type) {
    case 'switched':
      return state === 'ready' ? { ...capture, side: otherSide(side) } : capture
    case 'pressed':
      return state === 'ready' ? { ...capture, state: 'first', photos: [], run: run + 1 } : capture
    case 'photo':
      return {
        ...capture,
        state: state === 'first' ? 'second' : 'taken',
        side: otherSide(side),
        photos: [...photos, step.fileUrl],
      }
    case 'failed':
      // Start over, with the camera that takes the first photo.
      return {
        ...capture,
        state: 'ready',
        side: state === 'second' ? otherSide(side) : side,
        photos: [],
      }
  }
}
