import type { View } from 'react-native'

export interface Rect {
  x: number
  y: number
  width: number
  height: number
}

/** Measures the position of a view on the page, comparable with `pageX` and `pageY` of a touch. */
export type MeasureView = (view: View | null, callback: (rect: Rect) => void) => void
