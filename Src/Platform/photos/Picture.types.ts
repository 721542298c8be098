import type { StyleProp, ViewStyle } from 'react-native'

/** What `require` gives for a packaged picture. */
export type PackagedPicture = number

export interface PictureProps {
  source: string | PackagedPicture | null
  fit?: 'cover' | 'contain'
  /** The address of a small version, shown until the picture is there. */
  placeholder?: string
  /** Another key drops the old picture at once. */
  recycleKey?: string
  /** `false`: a moving picture stands still. */
  animated?: boolean
  /** Draws its shape in one colour. */
  tint?: string
  onLoad?(size: { width: number; height: number }): void
  onError?(): void
  /** Read aloud; decoration when absent. */
  alt?: string
  style?: StyleProp<ViewStyle>
  testID?: string
}
