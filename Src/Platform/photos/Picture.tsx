import { requireNativeView } from 'expo'
import { Image, type ImageContentFit } from 'expo-image'
import {
  type ImageStyle,
  type ProcessedColorValue,
  processColor,
  type StyleProp,
  Image as SystemImage,
  type ViewProps,
} from 'react-native'
import type { PackagedPicture, PictureProps } from './Picture.types'

export type { PackagedPicture, PictureProps } from './Picture.types'

interface NativePictureProps extends ViewProps {
  source: object[]
  contentFit: ImageContentFit
  autoplay: boolean
  tintColor: ProcessedColorValue | null | undefined
}

/** The native view that `Image` of expo-image renders. */
const NativePicture = requireNativeView<NativePictureProps>('ExpoImage')

const sources = new Map<PackagedPicture, object[]>()

function resolveSource(picture: PackagedPicture): object[] {
  const resolved = sources.get(picture) ?? [SystemImage.resolveAssetSource(picture)]
  sources.set(picture, resolved)
  return resolved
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
  const accessibility = { accessible: !!alt, accessibilityLabel: alt }
  // Packaged icons skip `Image`: there are hundreds, and it does far more than they need.
  if (typeof source === 'number' && !onLoad && !onError) {
    return (
      <NativePicture
        source={resolveSource(source)}
        contentFit={fit}
        autoplay={animated}
        tintColor={processColor(tint)}
        style={style}
        testID={testID}
        {...accessibility}
      />
    )
  }
  return (
    <Image
      source={source}
      contentFit={fit}
      placeholder={placeholder}
      placeholderContentFit={fit}
      recyclingKey={recycleKey}
      autoplay={animated}
      tintColor={tint}
      onLoad={({ source: { width, height } }) => onLoad?.({ width, height })}
      onError={onError}
      style={style as StyleProp<ImageStyle>}
      testID={testID}
      {...accessibility}
    />
  )
}
