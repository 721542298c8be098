import type { TellPlace } from './place.types'

/** `measureInWindow` leaves out the status bar. */
export const tellPlace: TellPlace = (view, callback) =>
  view?.measure((_, __, width, height, x, y) => callback({ x, y, width, height }))
