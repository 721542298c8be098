import type { TellPlace } from './place.types'

/** `measure` knows nothing of what was moved by an animation, as sheets are. */
export const tellPlace: TellPlace = (view, callback) =>
  view?.measureInWindow((x, y, width, height) => callback({ x, y, width, height }))
