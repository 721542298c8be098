import type { ZoomableList as ZoomGroundType } from './ZoomableList.types'

/** Nothing to do: in a browser the picture gets a touch before the list. */
export const ZoomableList: ZoomGroundType = ({ children }) => children
