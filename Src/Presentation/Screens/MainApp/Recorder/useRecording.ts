import { type RefObject, useEffect, useEffectEvent, useReducer, useRef } from 'react'
import type { CameraHandle, RecordedVideo } from '@/Platform/camera/Camera.types'
import { loadSound, type Sound } from '@/Platform/players/sound'
import { maxRecordingSec, READY, recordingReducer } from './recording'

interface RecordingOptions {
  camera: RefObject<CameraHandle | null>
  /** The recorder is in view and may use the camera. */
  isInFront: boolean
  /** The camera is ready, and no chosen sound is still being downloaded. */
  canRecord: boolean
  flash: boolean
  countdownSeconds: number
  maxDurationSeconds: number
  /** The file of the chosen sound. */
  audio?: string
  onMediaCaptured(video: RecordedVideo): void
  onFailed(): void
}

/** Runs a recording: the countdown, the camera and the sound that plays along. */
export function useRecording(options: RecordingOptions) {
  const { camera, isInFront, canRecord, countdownSeconds, audio } = options
  const [state, dispatch] = useReducer(recordingReducer, READY)
  const sound = useRef<{ player: Sound; sec?: number }>(undefined)

  useEffect(() => {
    if (!audio) return
    const newSound: { player: Sound; sec?: number } = { player: loadSound(audio) }
    sound.current = newSound
    void newSound.player.ready.then((facts) => {
      newSound.sec = facts?.durationSec
    })
    return () => {
      newSound.player.release()
      sound.current = undefined
    }
  }, [audio])

  const secondsLeft = state.name === 'countingDown' ? state.secondsLeft : 0
  // Hold the countdown at 1 until recording is possible, for example after switching cameras.
  const awaitsCamera = secondsLeft === 1 && !canRecord
  useEffect(() => {
    if (!secondsLeft || awaitsCamera) return
    const timer = setTimeout(() => dispatch({ type: 'secondPassed' }), 1000)
    return () => clearTimeout(timer)
  }, [secondsLeft, awaitsCamera])

  const getMaxSeconds = () => maxRecordingSec(options.maxDurationSeconds, sound.current?.sec)
  const record = useEffectEvent(async () => {
    let hasStarted = false
    const onStarted = () => {
      hasStarted = true
      dispatch({ type: 'started' })
      sound.current?.player.seek(0)
      sound.current?.player.play((isOver) => isOver && dispatch({ type: 'timeUp' }))
    }
    try {
      if (!camera.current) throw new Error('The camera is not there')
      const recordOptions = {
        flash: options.flash,
        maxSec: getMaxSeconds(),
        soundtrack: audio,
        onStarted,
      }
      const recorded = await camera.current.record(recordOptions)
      dispatch({ type: 'recorded' })
      options.onMediaCaptured(recorded)
    } catch (error) {
      console.warn('Recording failed', error)
      dispatch({ type: 'failed' })
      // Show no error for a recording that was stopped before it had begun.
      if (hasStarted || !wasStopped()) options.onFailed()
    } finally {
      sound.current?.player.stop()
    }
  })
  const { name } = state
  const wasStopped = useEffectEvent(() => name === 'stopping')
  useEffect(() => {
    if (name === 'starting') void record()
    if (name === 'stopping') camera.current?.stop()
  }, [name, camera])

  useEffect(() => {
    if (!isInFront) dispatch({ type: 'left' })
  }, [isInFront])
  useEffect(() => {
    if (!countdownSeconds) dispatch({ type: 'timerOff' })
  }, [countdownSeconds])

  return {
    state,
    dispatch,
    press: () => dispatch({ type: 'pressed', canRecord, countdown: countdownSeconds }),
    /** The maximum length of this recording in seconds. */
    getMaxSeconds: getMaxSeconds,
  }
}
