import { Image } from 'expo-image'
import type { ImageStyle, StyleProp } from 'react-native'
import type { PictureProps } from './Picture.types'

export type { PackagedPicture, PictureProps } from './Picture.types'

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
      accessible={!!alt}
      accessibilityLabel={alt}
      style={style as StyleProp<ImageStyle>}
      testID={testID}
    />
  )
}
