import { useEffect, useEffectEvent, useReducer, useRef } from 'react'
import type { CameraHandle } from '@/Platform/camera/Camera'
import { preloadPictures } from '@/Platform/photos/pictures'
import { flickCaptureReducer, type Side, startCapture } from './flickCapture'

/** Minimum wait before the second photo: people get ready, and the camera adjusts its exposure. */
const MIN_WAIT_MS = 1000
const MAX_WAIT_MS = 8000

/** Takes the two photos. Render the camera of `capture.side`, and call `onReady` once it is on. */
export function useFlickCapture(firstSide: Side, onFailure: () => void) {
  const [capture, dispatch] = useReducer(flickCaptureReducer, firstSide, startCapture)
  const camera = useRef<CameraHandle>(null)
  const readySide = useRef<Side>(undefined)

  const { state, side, run } = capture
  const isSecondPhoto = state === 'second'
  const reportFailure = useEffectEvent(onFailure)
  useEffect(() => {
    if (state !== 'first' && !isSecondPhoto) return
    let isCurrent = true
    const takePhoto = async () => {
      const startedAt = Date.now()
      const waitMs = isSecondPhoto ? MIN_WAIT_MS : 0
      // Wait for the camera: it cannot take a photo right after it was switched on.
      while (readySide.current !== side || Date.now() - startedAt < waitMs) {
        if (Date.now() - startedAt > MAX_WAIT_MS)
          throw new Error(`The ${side} camera is not ready.`)
        await new Promise((resolve) => setTimeout(resolve, 50))
        if (!isCurrent) return
      }
      const fileUrl = await camera.current?.capture()
      if (!fileUrl) throw new Error(`The ${side} camera is gone.`)
      // Load the photo before it replaces the camera view, or the screen turns black for a moment.
      await preloadPictures([fileUrl])
      if (isCurrent) dispatch({ type: 'photo', run, fileUrl })
    }
    takePhoto().catch((error) => {
      if (!isCurrent) return
      console.warn('A Flick was not taken', error)
      dispatch({ type: 'failed', run })
      reportFailure()
    })
    return () => {
      isCurrent = false
    }
  }, [state, isSecondPhoto, side, run])

  return {
    capture,
    camera,
    /** `undefined`: no camera is on. */
    onReady: (newSide?: Side) => {
      readySide.current = newSide
    },
    capturePhoto: () => dispatch({ type: 'pressed' }),
    toggleCameraPosition: () => dispatch({ type: 'switched' }),
  }
}
