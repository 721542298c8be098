import type { ZoomGround as ZoomGroundType } from './ZoomGround.types'

/** Nothing to do: in a browser the picture gets a touch before the list. */
export const ZoomGround: ZoomGroundType = ({ children }) => children
