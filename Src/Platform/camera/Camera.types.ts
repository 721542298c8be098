import type { Ref } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import type { SharedValue } from 'react-native-reanimated'
import type { PlatformError } from '../phone/error'

export interface CameraInfo {
  id: string
  side: 'back' | 'front'
  /** Has a light that can stay on while filming. */
  flash: boolean
  /** Can focus on a given point. */
  focus: boolean
  minZoom: number
  /** The zoom factor that is shown as "1x". */
  neutralZoom: number
  /** 10 at most. */
  maxZoom: number
  fps60: boolean
}

export interface RecordedVideo {
  address: string
  durationSec: number
  width: number
  height: number
}

export interface CameraHandle {
  /** Takes a photo. Returns the URL of its JPEG file. */
  capture(): Promise<string>
  /**
   * Resolves with the video after `stop`, `maxSec` or an interruption. `onStarted`: called when
   * recording has really begun, which takes a second on a cheap phone. `soundtrack`: a sound for
   * the video. A browser records it instead of the microphone; for a phone the server adds it.
   */
  record(options: {
    flash: boolean
    maxSec: number
    soundtrack?: string
    onStarted?(): void
  }): Promise<RecordedVideo>
  /** Also stops a recording that is still starting. */
  stop(): void
  /** Focuses on a point, relative to the view, if the camera can. */
  focus(x: number, y: number): void
}

/** Shows a camera's live picture. Ask for the permissions first. */
export interface CameraProps {
  camera: CameraInfo
  /** `false` releases the camera, for example for another screen. */
  active: boolean
  /** `capture` needs "photo", `record` needs "video". */
  mode: 'photo' | 'video'
  /** Records videos with sound, which needs the microphone permission. */
  sound?: boolean
  fps?: 30 | 60
  /** Applied without a re-render. Default: 1. */
  zoom?: SharedValue<number>
  /** The live picture has appeared, for the first time or again. */
  onReady?(): void
  /** There is no live picture. "busy": probably another app is using the camera. */
  onError?(error: PlatformError): void
  style?: StyleProp<ViewStyle>
  testID?: string
  ref?: Ref<CameraHandle>
}

/** At most one camera per side, the back one first. Empty without the permission. */
export type FindCameras = () => Promise<CameraInfo[]>
