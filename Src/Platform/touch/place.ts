import type { TellPlace } from './place.types'

/** Uses `measure`, as `measureInWindow` can leave out the status bar on Android. */
export const tellPlace: TellPlace = (view, callback) =>
  view?.measure((_, __, width, height, x, y) => callback({ x, y, width, height }))
