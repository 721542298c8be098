import type { StyleProp, ViewStyle } from 'react-native'

/** What `require` returns for a packaged picture. */
export type PackagedPicture = number

export interface PictureProps {
  source: string | PackagedPicture | null
  fit?: 'cover' | 'contain'
  /** URL of a small version, shown until the picture has loaded. */
  placeholder?: string
  /** When it changes, the old picture disappears at once. For reused rows of a list. */
  recycleKey?: string
  /** `false`: an animated picture stands still. */
  animated?: boolean
  /** Renders the picture's shape in this colour. */
  tint?: string
  onLoad?(size: { width: number; height: number }): void
  onError?(): void
  /** Text for screen readers. Without it the picture is only decoration. */
  alt?: string
  style?: StyleProp<ViewStyle>
  testID?: string
}
