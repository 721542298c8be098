import { Pressable } from 'react-native'
import { PanGestureHandler, State } from 'react-native-gesture-handler'
import type { HoldButtonProps } from './HoldButton.types'
import { pressedState } from './pressedState'

export type { Finger } from './HoldButton.types'

/**
 * Uses the gesture library's older API: the newer one creates animation values for each button.
 * `onHold` gets `true` from a finger, and `false` from a screen reader.
 */
export function HoldButton({
  isOn,
  holdMs,
  holdLabel,
  onHold,
  onSlide,
  onLift,
  ...button
}: HoldButtonProps) {
  return (
    <PanGestureHandler
      activateAfterLongPress={holdMs}
      shouldCancelWhenOutside={false}
      onHandlerStateChange={({ nativeEvent: { state, oldState } }) => {
        if (state === State.ACTIVE) onHold(true)
        else if (oldState === State.ACTIVE) onLift(state === State.END)
      }}
      onGestureEvent={({ nativeEvent: { absoluteX: x, absoluteY: y } }) => onSlide({ x, y })}
    >
      <Pressable
        {...button}
        role="button"
        {...pressedState(isOn)}
        accessibilityActions={[{ name: 'longpress', label: holdLabel }]}
        onAccessibilityAction={() => onHold(false)}
      />
    </PanGestureHandler>
  )
}
