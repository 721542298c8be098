import { type RefObject, useEffect, useEffectEvent, useReducer, useRef } from 'react'
import type { CameraHandle, RecordedVideo } from '@/Platform/camera/Camera.types'
import { loadSound, type Sound } from '@/Platform/players/sound'
import { longestSec, READY, recording } from './recording'

interface Wishes {
  camera: RefObject<CameraHandle | null>
  /** The camera is there, and the screen in front. */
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
export function useRecording(wishes: Wishes) {
  const { camera, canRecord, countdownSeconds, audio } = wishes
  const [state, tell] = useReducer(recording, READY)
  const sound = useRef<{ player: Sound; sec?: number }>(undefined)

  useEffect(() => {
    if (!audio) return
    const own: { player: Sound; sec?: number } = { player: loadSound(audio) }
    sound.current = own
    void own.player.ready.then((facts) => {
      own.sec = facts?.durationSec
    })
    return () => {
      own.player.release()
      sound.current = undefined
    }
  }, [audio])

  const left = state.name === 'countingDown' ? state.left : 0
  useEffect(() => {
    if (!left) return
    const timer = setTimeout(() => tell({ type: 'secondPassed' }), 1000)
    return () => clearTimeout(timer)
  }, [left])

  const longest = () => longestSec(wishes.maxDurationSeconds, sound.current?.sec)
  const record = useEffectEvent(async () => {
    try {
      if (!camera.current) throw new Error('The camera is not there')
      const video = camera.current.record({ flash: wishes.flash, maxSec: longest() })
      sound.current?.player.seek(0)
      sound.current?.player.play((isOver) => isOver && tell({ type: 'timeUp' }))
      const recorded = await video
      tell({ type: 'recorded' })
      wishes.onMediaCaptured(recorded)
    } catch (error) {
      console.warn('Recording failed', error)
      tell({ type: 'failed' })
      wishes.onFailed()
    } finally {
      sound.current?.player.stop()
    }
  })
  const { name } = state
  useEffect(() => {
    if (name === 'recording') void record()
    if (name === 'stopping') camera.current?.stop()
  }, [name, camera])

  useEffect(() => {
    if (!canRecord) tell({ type: 'left' })
  }, [canRecord])
  useEffect(() => {
    if (!countdownSeconds) tell({ type: 'timerOff' })
  }, [countdownSeconds])

  return {
    state,
    tell,
    press: () => tell({ type: 'pressed', canRecord, countdown: countdownSeconds }),
    /** How long this recording may last. */
    longest,
  }
}
