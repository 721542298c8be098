import { useEffect, useEffectEvent, useRef } from 'react'
import { View } from 'react-native'
import type { PressOutsideProps } from './PressOutside.types'
import { watchPresses } from './presses'

export function PressOutside({ onPressOutside, style, children }: PressOutsideProps) {
  const watcher = useRef<{ inside: unknown }>({ inside: null })
  const pressedOutside = useEffectEvent(onPressOutside)
  useEffect(() => {
    const current = Object.assign(watcher.current, { pressedOutside: () => pressedOutside() })
    return watchPresses(current)
  }, [])
  const inside = ({ nativeEvent }: { nativeEvent: unknown }) => {
    watcher.current.inside = nativeEvent
  }
  return (
    // A phone tells touches, a browser pointers.
    <View onTouchStart={inside} onPointerDown={inside} style={style}>
      {children}
    </View>
  )
}
