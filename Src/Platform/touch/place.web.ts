import type { MeasureView } from './place.types'

/** Uses `measureInWindow`: in a browser `measure` ignores transforms, such as those of sheets. */
export const measureView: MeasureView = (view, callback) =>
  view?.measureInWindow((x, y, width, height) => callback({ x, y, width, height }))
