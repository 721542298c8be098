import { type ReactNode, useState } from 'react'
import {
  KeyboardAvoidingView,
  KeyboardAwareScrollView,
  KeyboardController,
  KeyboardEvents,
  KeyboardProvider,
  useReanimatedKeyboardAnimation,
} from 'react-native-keyboard-controller'
import { type SharedValue, useDerivedValue } from 'react-native-reanimated'
import { FormRoom } from './formRoom'
import type { Keyboard } from './keyboard.types'

const GAP = 24

export function KeyboardRoot({ children }: { children: ReactNode }) {
  return (
    <KeyboardProvider statusBarTranslucent navigationBarTranslucent>
      {children}
    </KeyboardProvider>
  )
}

export const FormScroll: Keyboard['FormScroll'] = ({ below = 0, ...props }) => {
  const [room, setRoom] = useState(0)
  return (
    <FormRoom value={setRoom}>
      <KeyboardAwareScrollView
        bottomOffset={GAP + Math.max(below, room)}
        keyboardShouldPersistTaps="handled"
        {...props}
      />
    </FormRoom>
  )
}

export const KeyboardLift: Keyboard['KeyboardLift'] = (props) => (
  <KeyboardAvoidingView behavior="padding" automaticOffset {...props} />
)

export const hideKeyboard: Keyboard['hideKeyboard'] = () => {
  KeyboardController.dismiss()
}

export const onKeyboardHidden: Keyboard['onKeyboardHidden'] = (listener) => {
  const subscription = KeyboardEvents.addListener('keyboardDidHide', listener)
  return () => subscription.remove()
}

/** In points, at each moment of its movement. */
export function useKeyboardHeight(): SharedValue<number> {
  const { height } = useReanimatedKeyboardAnimation()
  return useDerivedValue(() => -height.value)
}
