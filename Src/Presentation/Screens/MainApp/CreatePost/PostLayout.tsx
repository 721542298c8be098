/*
 * Draws the draft's photos below the text in one of two ways. A new post uses the layout component
 * stored under the draft's layout name, with actions to edit or remove photos and, from three
 * photos on, a button for the layout sheet. An edited post gets a plain scrolling row instead.
 * Removals go through `photos` and layout choices through `change`, so the draft is updated and
 * this view follows; just the visibility of the sheet is kept here.
 */
import { useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { Picture } from '@/Platform/photos/Picture'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { ClassicPost, DefaultPost, ModernPost } from '@/Presentation/Post/Body/PhotoLayouts'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { DraftMediaItem } from '@/Services/Posts/drafts/draft'
import { LayoutChooseBottomSheet } from './LayoutChooseBottomSheet'
import type { Composer } from './useComposer'
import type { Photos } from './usePhotos'

/**
 * The keys must cover every `DraftLayout`, because the draft's value is used directly to look up
 * the component.
 */
const LAYOUTS = { default: DefaultPost, classic: ClassicPost, modern: ModernPost }
/**
 * Limits the button, not the layout: with 'modern' chosen for three photos, removing one hides the
 * button, but the two left are still drawn by `ModernPost`.
 */
const MIN_FOR_LAYOUTS = 3

interface PostLayoutProps {
  composer: Composer
  photos: Photos
}

/** Shows the photos as the feed will; when editing a post, in a row with buttons to remove them. */
export function PostLayout({
  composer,
  photos: { openEditor: decorate, remove },
}: PostLayoutProps) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const [showLayoutBottomSheet, setShowLayoutBottomSheet] = useState(false)
  const { draft, change, editedPost, params } = composer
  const { photos, layout } = draft
  const [first] = photos
  // The returns start here, below all hooks, because React needs the same hooks to run whether or
  // not there are photos.
  if (!first) return null
  if (editedPost) return <RemovablePhotos photos={photos} onRemove={remove} />
  // A single photo opens in the editor. Several open a screen to edit and caption each of them.
  const edit = () =>
    photos.length > 1
      ? navigation.navigate('CreatePostDetailsScreen', params)
      : void decorate(first)
  // Needs the capital letter: JSX would read a lowercase name as a built-in element.
  const Layout = LAYOUTS[layout]
  // A photo without a small version still contributes a string to `images`. Leaving it out would
  // shift the later indexes, and the remove button would then hit the wrong photo.
  return (
    <View style={styles.photos}>
      <Layout
        postMode
        images={photos.map(({ small = '' }) => small)}
        handleEdit={edit}
        handleRemove={(index) => {
          // The layout reports a position, and `images` was built in the order of `photos`, so the
          // same index finds the draft item. An index with no photo behind it is ignored.
          const photo = photos[index]
          if (photo) remove(photo)
        }}
      />
      {photos.length >= MIN_FOR_LAYOUTS && (
        <CommonButton
          label={t('createPost.layout.choose')}
          onPress={() => setShowLayoutBottomSheet(true)}
          buttonStyle={styles.layouts}
          isSmall
          variant="outline"
        />
      )}
      <LayoutChooseBottomSheet
        showLayoutBottomSheet={showLayoutBottomSheet}
        layout={layout}
        setLayout={(chosen) => change({ layout: chosen })}
        onClose={() => setShowLayoutBottomSheet(false)}
      />
    </View>
  )
}

interface RemovablePhotosProps {
  photos: DraftMediaItem[]
  onRemove(photo: DraftMediaItem): void
}

/**
 * Shows the photos of an edited post side by side, each with its own numbered remove button. Keys
 * are addresses, so removing one photo does not reuse its view for the next.
 */
function RemovablePhotos({ photos, onRemove }: RemovablePhotosProps) {
  const { t, language } = useTranslation()
  return (
    <ScrollView
      horizontal
      showsHorizontalScrollIndicator={false}
      style={styles.bar}
      contentContainerStyle={styles.row}
    >
      {photos.map((photo, index) => (
        <View key={photo.address}>
          <Picture source={photo.small ?? null} style={styles.photo} />
          <RoundButton
            icon="close"
            size={32}
            background="base_100"
            label={t('createPost.removePhoto', { number: formatDigits(index + 1, language) })}
            onPress={() => onRemove(photo)}
            style={styles.remove}
          />
        </View>
      ))}
    </ScrollView>
  )
}

/**
 * `flexGrow: 0` keeps the horizontal scroll view at the height of its photos instead of filling
 * the free space in the column. The remove button is positioned over the photo's top corner and
 * takes no room in the row.
 */
const styles = StyleSheet.create({
  bar: { flexGrow: 0 },
  photos: { gap: 12, paddingVertical: 8 },
  layouts: { alignSelf: 'center' },
  row: { gap: 10, paddingHorizontal: 16, paddingVertical: 8 },
  photo: { width: 150, height: 190, borderRadius: 12 },
  remove: { position: 'absolute', top: 6, right: 6 },
})
