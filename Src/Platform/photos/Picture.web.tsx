import { type CSSProperties, type SyntheticEvent, useState } from 'react'
import { StyleSheet, View, type ViewStyle } from 'react-native'
import { displayUri, fileInfo, isLasting } from '../files/files.web'
import type { PictureProps } from './Picture.types'
import { pictureAddress } from './pictures.web'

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
  const [found, setFound] = useState<{ source: string; address: string }>()
  const shown = source ? pictureAddress(source) : undefined
  const address = found && found.source === shown ? found.address : shown
  // Render icons as a coloured view: there are hundreds, and an `img` costs as much as ten views.
  if (tint && address && !alt && !onLoad && !onError) {
    return <View testID={testID} style={[style, silhouette(address, fit, tint)]} />
  }
  /** After a page reload, a stored file is not in memory: `fileInfo` loads it, then retry. */
  const fail = async () => {
    if (address && isLasting(address) && (await fileInfo(address)))
      setFound({ source: address, address: displayUri(address) })
    else onError?.()
  }
  return (
    <View testID={testID} style={[styles.frame, style]}>
      {address && (
        <BrowserPicture
          key={recycleKey}
          address={address}
          placeholder={placeholder && pictureAddress(placeholder)}
          fit={fit}
          still={!animated}
          tint={tint}
          alt={alt}
          onLoad={onLoad}
          onError={fail}
        />
      )}
    </View>
  )
}

interface BrowserPictureProps extends Pick<PictureProps, 'tint' | 'onLoad' | 'onError'> {
  address: string
  placeholder?: string
  fit: 'cover' | 'contain'
  still: boolean
  alt: string
}

function BrowserPicture({
  address,
  placeholder,
  fit,
  still,
  tint,
  alt,
  onLoad,
  onError,
}: BrowserPictureProps) {
  const [loaded, setLoaded] = useState<string>()
  const [frozen, setFrozen] = useState<{ address: string; picture: string }>()
  const waiting = !!placeholder && loaded !== address

  const loadedNow = ({ currentTarget: image }: SyntheticEvent<HTMLImageElement>) => {
    if (placeholder) setLoaded(address)
    if (still && frozen?.address !== address) {
      setFrozen({ address, picture: firstFrame(image) ?? address })
    }
    onLoad?.({ width: image.naturalWidth, height: image.naturalHeight })
  }

  const shown = still && frozen?.address === address ? frozen.picture : address
  const place: CSSProperties = { ...fill, objectFit: fit }
  return (
    <>
      {waiting && <img src={placeholder} alt="" draggable={false} style={place} />}
      <img
        src={shown}
        alt={alt}
        decoding="async"
        draggable={false}
        onLoad={loadedNow}
        onError={onError}
        style={tint ? { ...place, opacity: 0 } : place}
      />
      {tint && <View style={[StyleSheet.absoluteFill, silhouette(shown, fit, tint)]} />}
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
function silhouette(address: string, fit: 'cover' | 'contain', backgroundColor: string) {
  const mask = `url(${JSON.stringify(address)}) center / ${fit} no-repeat`
  return { backgroundColor, mask } as ViewStyle
}

const fill: CSSProperties = { position: 'absolute', inset: 0, width: '100%', height: '100%' }

const styles = StyleSheet.create({ frame: { overflow: 'hidden' } })
