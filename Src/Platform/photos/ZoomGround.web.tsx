import type { ZoomGround as ZoomGroundType } from './ZoomGround.types'

/** A browser asks the picture first. */
export const ZoomGround: ZoomGroundType = ({ children }) => children
