import { type CSSProperties, type SyntheticEvent, useState } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { fileInfo, isLasting, loadableUrl } from '../files/files.web'
import type { PictureProps } from './Picture.types'
import { pictureUrl } from './pictures.web'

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
  alt = '',
  style,
  testID,
}: PictureProps) {
  const [restored, setRestored] = useState<{ source: string; url: string }>()
  const sourceUrl = source ? pictureUrl(source) : undefined
  const url = restored && restored.source === sourceUrl ? restored.url : sourceUrl
  // Render icons as a coloured view: there are hundreds, and an `img` costs as much as ten views.
  if (tint && url && !alt && !onLoad && !onError) {
    return <View testID={testID} style={[style, silhouette(url, fit, tint)]} />
  }
  /** After a page reload, a stored file is not in memory: `fileInfo` loads it, then retry. */
  const restoreOrFail = async () => {
    if (url && isLasting(url) && (await fileInfo(url)))
      setRestored({ source: url, url: loadableUrl(url) })
    else onError?.()
  }
  return (
    <View testID={testID} style={[styles.frame, style]}>
      {url && (
        <BrowserPicture
          key={recycleKey}
          url={url}
          placeholder={placeholder && pictureUrl(placeholder)}
          fit={fit}
          isStill={!animated}
          tint={tint}
          alt={alt}
          onLoad={onLoad}
          onError={restoreOrFail}
        />
      )}
    </View>
  )
}

interface BrowserPictureProps extends Pick<PictureProps, 'tint' | 'onLoad' | 'onError'> {
  url: string
  placeholder?: string
  fit: 'cover' | 'contain'
  isStill: boolean
  alt: string
}

function BrowserPicture({
  url,
  placeholder,
  fit,
  isStill,
  tint,
  alt,
  onLoad,
  onError,
}: BrowserPictureProps) {
  const [loadedUrl, setLoadedUrl] = useState<string>()
  const [stillFrame, setStillFrame] = useState<{ url: string; picture: string }>()
  const showsPlaceholder = !!placeholder && loadedUrl !== url

  const onImageLoad = ({ currentTarget: image }: SyntheticEvent<HTMLImageElement>) => {
    if (placeholder) setLoadedUrl(url)
    if (isStill && stillFrame?.url !== url) {
      setStillFrame({ url, picture: firstFrame(image) ?? url })
    }
    onLoad?.({ width: image.naturalWidth, height: image.naturalHeight })
  }

  const imageUrl = isStill && stillFrame?.url === url ? stillFrame.picture : url
  const imageStyle: CSSProperties = { ...fillStyle, objectFit: fit }
  return (
    <>
      {showsPlaceholder && <img src={placeholder} alt="" draggable={false} style={imageStyle} />}
      <img
        src={imageUrl}
        alt={alt}
        decoding="async"
        draggable={false}
        onLoad={onImageLoad}
        onError={onError}
        style={tint ? { ...imageStyle, opacity: 0 } : imageStyle}
      />
      {tint && <View style={[StyleSheet.absoluteFill, silhouette(imageUrl, fit, tint)]} />}
    </>
  )
}

/**
 * The first frame as a data URL. `undefined`: the picture is from another server, so unreadable.
 */
function firstFrame(image: HTMLImageElement): string | undefined {
  const canvas = document.createElement('canvas')
  canvas.width = image.naturalWidth
  canvas.height = image.naturalHeight
  canvas.getContext('2d')?.drawImage(image, 0, 0)
  try {
    return canvas.toDataURL()
  } catch {
    return undefined
  }
}

/** A style that fills the picture's shape with the colour, by using the picture as a mask. */
function silhouette(url: string, fit: 'cover' | 'contain', backgroundColor: string) {
  const mask = `url(${JSON.stringify(url)}) center / ${fit} no-repeat`
  return { backgroundColor, mask } as ViewStyle
}

const fillStyle: CSSProperties = { position: 'absolute', inset: 0, width: '100%', height: '100%' }

const styles = StyleSheet.create({ frame: { overflow: 'hidden' } })
