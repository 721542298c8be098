/**
 * The taking of a Flick: one photo with the camera in use, a second later one with the other. `side`: the
 * camera that is on.
 */
interface FlickCapture {
  state: 'ready' | 'first' | 'second' | 'taken'
  side: Side
  /** Of the first camera and of the other one, whichever side that was. */
  photos: string[]
  /** Another one for each try: a photo of a former one comes too late. */
  run: number
}

export type Side = 'back' | 'front'

export type CaptureStep =
  | { type: 'switched' }
  | { type: 'pressed' }
  | { type: 'photo'; run: number; address: string }
  | { type: 'failed'; run: number }

const otherSide = (side: Side): Side => (side === 'back' ? 'front' : 'back')

export const startCapture = (side: Side): FlickCapture => ({
  state: 'ready',
  side,
  photos: [],
  run: 0,
})

export function flickCapture(capture: FlickCapture, step: CaptureStep): FlickCapture {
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
        photos: [...photos, step.address],
      }
    case 'failed':
      // Back to the camera with which it began.
      return {
        ...capture,
        state: 'ready',
        side: state === 'second' ? otherSide(side) : side,
        photos: [],
      }
  }
}
