import { Pressable, type View, type ViewStyle } from 'react-native'
import type { HoldButtonProps } from './HoldButton.types'

export type { Finger } from './HoldButton.types'

/** The toolkit waits so long before it starts to count. */
const PRESS_DELAY_MS = 50

const unselectable = { userSelect: 'none' } as ViewStyle

/** There is one finger that holds, whatever the number of buttons. */
let isHeld = false

/** Else a slide would scroll the list, and the end of it would press what lies beneath. */
const keepFinger = (event: Event) => {
  if (isHeld && event.cancelable) event.preventDefault()
}

// From the start: a browser asks only those who listened when the finger came down.
function listen(view: View | null) {
  const button = view as unknown as HTMLElement | null
  button?.addEventListener('touchmove', keepFinger, { passive: false })
  button?.addEventListener('touchend', keepFinger)
}

export function HoldButton({
  ref,
  isOn,
  holdMs,
  holdLabel,
  onHold,
  onSlide,
  onLift,
  style,
  ...button
}: HoldButtonProps) {
  const hold = () => {
    isHeld = true
    const following = new AbortController()
    const follow = (type: string, listener: (event: PointerEvent) => void) =>
      window.addEventListener(type, listener as EventListener, { signal: following.signal })
    const end = ({ type }: PointerEvent) => {
      following.abort()
      // The touch's own end comes after that of the pointer.
      setTimeout(() => {
        isHeld = false
      })
      onLift(type === 'pointerup')
    }
    follow('pointermove', ({ clientX: x, clientY: y }) => onSlide({ x, y }))
    follow('pointerup', end)
    follow('pointercancel', end)
    onHold(true)
  }

  const keys = {
    'aria-description': holdLabel,
    onKeyDownCapture(event: KeyboardEvent) {
      if (event.key !== 'ArrowUp') return
      event.preventDefault()
      onHold(false)
    },
  }

  return (
    <Pressable
      {...button}
      {...keys}
      role="button"
      aria-pressed={isOn}
      ref={(view) => {
        listen(view)
        if (typeof ref === 'function') return ref(view)
        if (ref) ref.current = view
      }}
      delayLongPress={holdMs - PRESS_DELAY_MS}
      onLongPress={hold}
      style={[style, unselectable]}
    />
  )
}
