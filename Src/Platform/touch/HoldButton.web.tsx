import { Pressable, type View, type ViewStyle } from 'react-native'
import type { HoldButtonProps } from './HoldButton.types'

export type { Finger } from './HoldButton.types'

/** Subtracted from `delayLongPress`, as React Native for Web adds it. */
const PRESS_DELAY_MS = 50

const unselectable = { userSelect: 'none' } as ViewStyle

/** Shared by all buttons, as only one can be held at a time. */
let isHeld = false

/** While a button is held, moving the finger must not scroll, and lifting it must not click. */
const blockWhileHeld = (event: Event) => {
  if (isHeld && event.cancelable) event.preventDefault()
}

// Adds the listeners on mount: browsers ignore those that are added after a touch has begun.
function addTouchListeners(view: View | null) {
  const button = view as unknown as HTMLElement | null
  button?.addEventListener('touchmove', blockWhileHeld, { passive: false })
  button?.addEventListener('touchend', blockWhileHeld)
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
  const startHold = () => {
    isHeld = true
    const controller = new AbortController()
    const listen = (type: string, listener: (event: PointerEvent) => void) =>
      window.addEventListener(type, listener as EventListener, { signal: controller.signal })
    const onEnd = ({ type }: PointerEvent) => {
      controller.abort()
      // After a timeout: a "touchend" follows, which `blockWhileHeld` still has to cancel.
      setTimeout(() => {
        isHeld = false
      })
      onLift(type === 'pointerup')
    }
    listen('pointermove', ({ clientX: x, clientY: y }) => onSlide({ x, y }))
    listen('pointerup', onEnd)
    listen('pointercancel', onEnd)
    // `true`: held by a finger.
    onHold(true)
  }

  const keyProps = {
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
      {...keyProps}
      role="button"
      aria-pressed={isOn}
      ref={(view) => {
        addTouchListeners(view)
        if (typeof ref === 'function') return ref(view)
        if (ref) ref.current = view
      }}
      delayLongPress={holdMs - PRESS_DELAY_MS}
      onLongPress={startHold}
      style={[style, unselectable]}
    />
  )
}
