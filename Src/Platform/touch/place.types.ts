import type { View } from 'react-native'

export interface Rect {
  x: number
  y: number
  width: number
  height: number
}

/** Tells where a view lies on the page, as touches are told. */
export type TellPlace = (view: View | null, callback: (place: Rect) => void) => void
