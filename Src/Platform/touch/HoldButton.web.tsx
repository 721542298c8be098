import { Pressable, type View, type ViewStyle } from 'react-native'
import type { HoldButtonProps } from './HoldButton.types'

export type { Finger } from './HoldButton.types'

/** Subtracted from `delayLongPress`, as React Native for Web adds it. */
const PRESS_DELAY_MS = 50

const unselectable = { userSelect: 'none' } as ViewStyle

/** Shared by all buttons, as only one can be held at a time. */
let isHeld = false

/** While a button is held, moving the finger must not scroll, and lifting it must not click. */
const keepFinger = (event: Event) => {
  if (isHeld && event.cancelable) event.preventDefault()
}

// Adds the listeners on mount: browsers ignore those that are added after a touch has begun.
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
      // After a timeout: a "touchend" follows, which `keepFinger` still has to cancel.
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
