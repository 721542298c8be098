import { useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import type { TypographyVariant } from '@/Presentation/Theme/typography'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { isPositive, normalizeFeedAspectRatio } from './aspectRatio'
import { PhotoTile } from './PhotoTile'
import { type PhotoLayout, photoGrid, TILE_GAP } from './photoGrid'

interface PhotoLayoutProps {
  images: string[]
  /** In the composer: shows the buttons to edit and remove photos. */
  postMode?: boolean
  onImagePress?(url: string): void
  /** All photos share one edit button: `index` is 0 for a single photo, and absent for several. */
  handleEdit?(index?: number): void
  handleRemove?(index: number): void
}

interface DefaultPostProps extends PhotoLayoutProps {
  /** Shows a single photo uncropped, however tall it is. */
  showFullSingleImage?: boolean
  /** Width / height of a single photo, so that its size is known before it loads. */
  primaryAspectRatio?: unknown
}

export function DefaultPost(props: DefaultPostProps) {
  const { images } = props
  if (images.length === 1) return <SinglePhoto {...props} url={images[0] as string} />
  return <Photos {...props} layout="default" moreVariant="heading3" />
}

/** Creates the component for a layout. A single photo looks the same in every layout. */
const createLayout = (layout: PhotoLayout) => (props: PhotoLayoutProps) =>
  props.images.length === 1 ? <DefaultPost {...props} /> : <Photos {...props} layout={layout} />

/** One row of up to three photos. The last one shows how many more there are. */
export const ClassicPost = createLayout('classic')

/** Columns of one or two photos. */
export const ModernPost = createLayout('modern')

interface PhotosProps extends PhotoLayoutProps {
  layout: PhotoLayout
  moreVariant?: TypographyVariant
}

function Photos(props: PhotosProps) {
  const { layout, images, postMode, onImagePress, handleEdit, handleRemove, moreVariant } = props
  const { RWidth } = useResponsiveSize()
  if (!images.length) return null
  const { direction, gap, lines, aspectRatio } = photoGrid(layout, images.length, RWidth)
  const tileDirection = direction === 'row' ? 'column' : 'row'
  const shownCount = lines.reduce((sum, { tiles }) => sum + tiles, 0)
  let next = 0
  return (
    <View style={{ flexDirection: direction, gap, aspectRatio }}>
      {lines.map(({ tiles, length }, lineIndex) => {
        const start = next
        next += tiles
        return (
          <View
            key={lineIndex}
            style={{ flex: length, flexDirection: tileDirection, gap: TILE_GAP }}
          >
            {images.slice(start, next).map((url, tileIndex) => {
              const number = start + tileIndex + 1
              const photo = (
                <PhotoTile
                  key={tileIndex}
                  url={url}
                  number={number}
                  hiddenCount={number === shownCount ? images.length - shownCount : 0}
                  moreVariant={moreVariant}
                  onPress={onImagePress}
                  style={styles.tile}
                />
              )
              if (!postMode) return photo
              return (
                <View key={tileIndex} style={styles.tile}>
                  {photo}
                  <RemoveButton number={number} onPress={() => handleRemove?.(number - 1)} />
                </View>
              )
            })}
          </View>
        )
      })}
      {postMode && images.length > 1 && (
        <EditLabel count={images.length} onPress={() => handleEdit?.()} />
      )}
    </View>
  )
}

function SinglePhoto({
  url,
  postMode,
  showFullSingleImage,
  primaryAspectRatio,
  onImagePress,
  handleRemove,
  handleEdit,
}: DefaultPostProps & { url: string }) {
  const showsWholePhoto = postMode || showFullSingleImage
  const [photoRatio, setPhotoRatio] = useState(
    isPositive(primaryAspectRatio) ? primaryAspectRatio : 16 / 9,
  )
  return (
    <View
      style={{
        aspectRatio: showsWholePhoto ? photoRatio : normalizeFeedAspectRatio(primaryAspectRatio),
      }}
    >
      <PhotoTile
        url={url}
        number={1}
        onPress={onImagePress}
        onSize={
          showsWholePhoto
            ? ({ width, height }) => setPhotoRatio(width / height || 16 / 9)
            : undefined
        }
        style={styles.tile}
      />
      {postMode && <EditLabel onPress={() => handleEdit?.(0)} />}
      {postMode && <RemoveButton onPress={() => handleRemove?.(0)} />}
    </View>
  )
}

/** `number`: which photo it removes, if there are several. */
function RemoveButton({ number, onPress }: { number?: number; onPress(): void }) {
  const { t, language } = useTranslation()
  return (
    <Pressable
      role="button"
      aria-label={
        number
          ? t('createPost.removePhoto', { number: formatDigits(number, language) })
          : t('postCard.removePhoto')
      }
      hitSlop={8}
      onPress={onPress}
      style={[styles.control, styles.remove]}
    >
      <Icon name="close" size={20} color="white" />
    </Pressable>
  )
}

function EditLabel({ count, onPress }: { count?: number; onPress(): void }) {
  const { OrientationRS } = useResponsiveSize()
  const { t, language } = useTranslation()
  const inset = OrientationRS(16)
  return (
    <Pressable
      role="button"
      hitSlop={6}
      onPress={onPress}
      style={[styles.control, styles.edit, { top: inset, left: inset }]}
    >
      <Icon name="pencil" size={OrientationRS(20)} color="black" />
      <CommonTypography variant="semiRegular" fontFamily="Medium" textStyle={styles.editText}>
        {`${t('postCard.editPhotos')}${count ? ` (${formatDigits(count, language)})` : ''}`}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  tile: { flex: 1 },
  control: { position: 'absolute' },
  remove: {
    top: 8,
    right: 8,
    padding: 6,
    borderRadius: 16,
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
  },
  edit: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 4,
    paddingVertical: 6,
    paddingHorizontal: 10,
    borderRadius: 8,
    backgroundColor: 'white',
  },
  editText: { color: 'black' },
})
