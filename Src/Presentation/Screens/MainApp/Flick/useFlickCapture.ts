import { useEffect, useEffectEvent, useReducer, useRef } from 'react'
import type { CameraHandle } from '@/Platform/camera/Camera'
import { preloadPictures } from '@/Platform/photos/pictures'
import { flickCapture, type Side, startCapture } from './flickCapture'

/** Minimum wait before the second photo: people get ready, and the camera adjusts its exposure. */
const BETWEEN_MS = 1000
const LONGEST_WAIT_MS = 8000

/** Takes the two photos. Render the camera of `capture.side`, and call `onReady` once it is on. */
export function useFlickCapture(firstSide: Side, onFailure: () => void) {
  const [capture, dispatch] = useReducer(flickCapture, firstSide, startCapture)
  const camera = useRef<CameraHandle>(null)
  const readySide = useRef<Side>(undefined)

  const { state, side, run } = capture
  const isSecond = state === 'second'
  const tellFailure = useEffectEvent(onFailure)
  useEffect(() => {
    if (state !== 'first' && !isSecond) return
    let isWanted = true
    const shoot = async () => {
      const from = Date.now()
      const waitMs = isSecond ? BETWEEN_MS : 0
      // Wait for the camera: it cannot take a photo right after it was switched on.
      while (readySide.current !== side || Date.now() - from < waitMs) {
        if (Date.now() - from > LONGEST_WAIT_MS) throw new Error(`The ${side} camera is not ready.`)
        await new Promise((resolve) => setTimeout(resolve, 50))
        if (!isWanted) return
      }
      const address = await camera.current?.capture()
      if (!address) throw new Error(`The ${side} camera is gone.`)
      // Load the photo before it replaces the camera view, or the screen turns black for a moment.
      await preloadPictures([address])
      if (isWanted) dispatch({ type: 'photo', run, address })
    }
    shoot().catch((error) => {
      if (!isWanted) return
      console.warn('A Flick was not taken', error)
      dispatch({ type: 'failed', run })
      tellFailure()
    })
    return () => {
      isWanted = false
    }
  }, [state, isSecond, side, run])

  return {
    capture,
    camera,
    /** `undefined`: no camera is on. */
    onReady: (of?: Side) => {
      readySide.current = of
    },
    capturePhoto: () => dispatch({ type: 'pressed' }),
    toggleCameraPosition: () => dispatch({ type: 'switched' }),
  }
}
