import { useState } from 'react'
import { Gesture, GestureDetector } from 'react-native-gesture-handler'
import { ListGesture } from './listGesture'
import type { ZoomGround as ZoomGroundType } from './ZoomGround.types'

// A list outside the gestures would take every touch that moves, and end the pinch of its picture.
export const ZoomGround: ZoomGroundType = ({ children }) => {
  const [scrolling] = useState(() => Gesture.Native())
  return (
    <ListGesture value={scrolling}>
      <GestureDetector gesture={scrolling}>{children}</GestureDetector>
    </ListGesture>
  )
}
