import { TextInput, type TextStyle } from 'react-native'
import type { GrowingInputProps } from './GrowingInput.types'

// The toolkit's own measure of the text only ever grows.
const growing = { fieldSizing: 'content' } as TextStyle

let isPressing = false
const note = (isDown: boolean) => () => {
  isPressing = isDown
}
window.addEventListener('mousedown', note(true), { capture: true })
window.addEventListener('mouseup', note(false), { capture: true })

/** A browser takes the focus away as the press begins. */
function afterPress(run: () => void): void {
  // What was pressed hears of it only after this event.
  if (isPressing) window.addEventListener('mouseup', () => setTimeout(run), { once: true })
  else run()
}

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
    style={[growing, style]}
  />
)
