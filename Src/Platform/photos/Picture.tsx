import { Image } from 'expo-image'
import { use } from 'react'
import type { ImageStyle, StyleProp } from 'react-native'
import { RowTurn } from '../lists/rowState'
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
  // An icon stays the same from post to post.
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
      accessible={!!alt}
      accessibilityLabel={alt}
      style={style as StyleProp<ImageStyle>}
      testID={testID}
    />
  )
}
