import type { Ref } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'
import type { SharedValue } from 'react-native-reanimated'
import type { PlatformError } from '../phone/error'

export interface CameraInfo {
  id: string
  side: 'back' | 'front'
  /** Has a light of its own. */
  flash: boolean
  /** Can be told where to look sharp. */
  focus: boolean
  minZoom: number
  /** What the person sees as "1x". */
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
  /** The address of a JPEG. */
  capture(): Promise<string>
  /**
   * Ends after `stop` or `maxSec`, with what was recorded until then. `onStarted`: a cheap phone takes a
   * second until then. `soundtrack`: the sound to which it is recorded; a browser puts it into the video,
   * for a phone the server does so.
   */
  record(options: {
    flash: boolean
    maxSec: number
    soundtrack?: string
    onStarted?(): void
  }): Promise<RecordedVideo>
  /** Also of a recording that is only about to start. */
  stop(): void
  /** In points of the view. */
  focus(x: number, y: number): void
}

/** The picture of a camera. Ask for the permissions first. */
export interface CameraProps {
  camera: CameraInfo
  /** `false` sets the camera free, as for another screen. */
  active: boolean
  /** What it is ready for: only `capture` or only `record` works. */
  mode: 'photo' | 'video'
  /** Videos with sound; it needs the microphone. */
  sound?: boolean
  fps?: 30 | 60
  /** Followed without drawing anew. 1 when absent. */
  zoom?: SharedValue<number>
  /** Its picture is there, for the first time or again. */
  onReady?(): void
  /** It gives no picture. "busy": another app has it. */
  onError?(error: PlatformError): void
  style?: StyleProp<ViewStyle>
  testID?: string
  ref?: Ref<CameraHandle>
}

/** One for each side at most, the back one first. Empty without the permission. */
export type FindCameras = () => Promise<CameraInfo[]>
