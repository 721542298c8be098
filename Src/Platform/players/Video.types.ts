import type { Ref } from 'react'
import type { StyleProp, ViewStyle } from 'react-native'

export interface VideoHandle {
  play(): void
  pause(): void
  seek(sec: number): void
}

export interface VideoProblem {
  kind: 'network' | 'media'
  message: string
}

/** A new `source` is loaded into the same player, a new `key` creates another one. */
export interface VideoProps {
  source: string | null
  paused: boolean
  muted?: boolean
  loop?: boolean
  rate?: number
  fit?: 'cover' | 'contain'
  /** How many seconds to load ahead, and how many of them before playing starts. */
  buffer?: { aheadSec: number; startSec: number }
  /** Keeps what was loaded in a cache on the phone's disk. */
  cached?: boolean
  onLoad?(video: { durationSec: number }): void
  onFirstFrame?(): void
  onBuffering?(on: boolean): void
  /** Called every 500 ms, on phones also while the video is paused. */
  onPosition?(sec: number): void
  onPlaying?(on: boolean): void
  /** Also called at the end of each loop. */
  onEnd?(): void
  onError?(problem: VideoProblem): void
  style?: StyleProp<ViewStyle>
  testID?: string
  ref?: Ref<VideoHandle>
}
