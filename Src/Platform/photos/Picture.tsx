import { requireNativeView } from 'expo'
import { Image, type ImageContentFit } from 'expo-image'
import { use } from 'react'
import {
  type ImageStyle,
  type ProcessedColorValue,
  processColor,
  type StyleProp,
  Image as SystemImage,
  type ViewProps,
} from 'react-native'
import { RowTurn } from '../lists/rowState'
import type { PictureProps } from './Picture.types'

export type { PackagedPicture, PictureProps } from './Picture.types'

interface NativePictureProps extends ViewProps {
  source: object[]
  contentFit: ImageContentFit
  tintColor: ProcessedColorValue | null | undefined
}

/** The view that the package's own component ends in. */
const NativePicture = requireNativeView<NativePictureProps>('ExpoImage')

const iconFiles = new Map<number, object[]>()

function fileOf(icon: number): object[] {
  const file = iconFiles.get(icon) ?? [SystemImage.resolveAssetSource(icon)]
  iconFiles.set(icon, file)
  return file
}

export function Picture({
  source,
  fit = 'cover',
  placeholder,
  recycleKey,
  animated = true,
  tint,
  onLoad,
  onError,
  alt,
  style,
  testID,
}: PictureProps) {
  const said = { accessible: !!alt, accessibilityLabel: alt }
  // Icons come in hundreds, and need little of what the package does for a picture.
  if (typeof source === 'number' && tint) {
    return (
      <NativePicture
        source={fileOf(source)}
        contentFit={fit}
        tintColor={processColor(tint)}
        style={style}
        testID={testID}
        {...said}
      />
    )
  }
  // What is packaged stays the same from post to post.
  const turn = typeof source === 'number' ? undefined : String(use(RowTurn))
  return (
    <Image
      source={source}
      contentFit={fit}
      placeholder={placeholder}
      placeholderContentFit={fit}
      recyclingKey={recycleKey ?? turn}
      autoplay={animated}
      tintColor={tint}
      onLoad={({ source: { width, height } }) => onLoad?.({ width, height })}
      onError={onError}
      style={style as StyleProp<ImageStyle>}
      testID={testID}
      {...said}
    />
  )
}
