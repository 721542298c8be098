import { useState } from 'react'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import { ListGesture } from './listGesture'
import type { ZoomableList as ZoomGroundType } from './ZoomableList.types'

// Registers the list's scrolling as a gesture. Otherwise the list would take each touch that moves,
// and end a pinch on a picture in it.
export const ZoomableList: ZoomGroundType = ({ children }) => {
  const [listGesture] = useState(() => Gesture.Native())
  return (
    <ListGesture value={listGesture}>
      <GestureDetector gesture={listGesture}>{children}</GestureDetector>
    </ListGesture>
  )
}
