import { TextInput, type TextStyle } from 'react-native'
import type { GrowingInputProps } from './GrowingInput.types'

// Grows and shrinks by CSS: in a browser, `onContentSizeChange` never reports a smaller height.
const growingStyle = { fieldSizing: 'content' } as TextStyle

let isPressing = false
const trackPress = (isDown: boolean) => () => {
  isPressing = isDown
}
window.addEventListener('mousedown', trackPress(true), { capture: true })
window.addEventListener('mouseup', trackPress(false), { capture: true })

/** Calls `run` after the current press, if any: a browser moves the focus when a press begins. */
function afterPress(run: () => void): void {
  // After a timeout, since the pressed element gets its click only after "mouseup".
  if (isPressing) window.addEventListener('mouseup', () => setTimeout(run), { once: true })
  else run()
}

/** Reports a blur only after the press that caused it: a new layout could move the pressed button. */
export const GrowingInput = ({ style, onBlur, ...props }: GrowingInputProps) => (
  <TextInput
    {...props}
    onBlur={(event) => {
      const field = event.currentTarget as unknown as Element
      afterPress(() => {
        if (document.activeElement !== field) onBlur?.(event)
      })
    }}
    multiline
    numberOfLines={1}
    style={[growingStyle, style]}
  />
)
