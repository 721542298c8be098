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

/** A new `source` keeps the player, a new `key` makes another one. */
export interface VideoProps {
  source: string | null
  paused: boolean
  muted?: boolean
  loop?: boolean
  rate?: number
  fit?: 'cover' | 'contain'
  /** What is loaded ahead, and how much of it playing waits for. */
  buffer?: { aheadSec: number; startSec: number }
  /** Keep what was loaded on the phone's disk. */
  cached?: boolean
  onLoad?(video: { durationSec: number }): void
  onFirstFrame?(): void
  onBuffering?(on: boolean): void
  /** Every 500 ms while it plays. */
  onPosition?(sec: number): void
  onPlaying?(on: boolean): void
  /** Also at the end of each loop. */
  onEnd?(): void
  onError?(problem: VideoProblem): void
  style?: StyleProp<ViewStyle>
  testID?: string
  ref?: Ref<VideoHandle>
}
