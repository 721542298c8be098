import type { MeasureView } from './place.types'

/** Uses `measure`, as `measureInWindow` can leave out the status bar on Android. */
export const measureView: MeasureView = (view, callback) =>
  view?.measure((_, __, width, height, x, y) => callback({ x, y, width, height }))
