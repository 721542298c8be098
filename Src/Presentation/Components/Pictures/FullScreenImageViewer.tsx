/*
 * Shows one picture or a row of them to page through, each zoomable. The outer component picks the
 * list and the first page; the inner one holds the current position and whether a page is zoomed.
 * Swipes and the arrow buttons both just scroll the list, and its scroll events set the position,
 * from which the counter, the caption and the arrows follow. Pages report their zoom upwards,
 * which stops paging until the zoom ends. Closing is left to the caller through `onClose`.
 */
import { useRef, useState } from 'react'
import { ActivityIndicator, FlatList, Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { StatusBar } from '@/Platform/look/StatusBar'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { Picture } from '@/Platform/photos/Picture'
import { Zoomable } from '@/Platform/photos/Zoomable'
import { ZoomableList } from '@/Platform/photos/ZoomableList'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { Icon } from './Icon'

interface ViewedPicture {
  imageUrl: string
  caption?: string | null
}

interface FullScreenImageViewerProps {
  visible: boolean
  /**
   * The picture to open first. If `pictures` has no entry with exactly this URL, that list is
   * ignored and this picture is shown alone.
   */
  imageUrl?: string | null
  caption?: string | null
  /** All pictures to swipe through, if `imageUrl` is one of several. */
  pictures?: ViewedPicture[]
  onClose(): void
}

/** Shows pictures on a black screen, where they can be zoomed. */
export function FullScreenImageViewer({
  visible,
  imageUrl,
  caption,
  pictures,
  onClose,
}: FullScreenImageViewerProps) {
  if (!imageUrl) return null
  // -1 without a list or a match. If a URL occurs twice, the first one is opened.
  const index = pictures?.findIndex((picture) => picture.imageUrl === imageUrl) ?? -1
  // The key mounts a new `Viewer` when the URL changes. It is needed because `initialIndex` is
  // just a starting value: position, zoom and scroll offset would otherwise stay as they were.
  return (
    <FullScreen visible={visible} onBack={onClose} transparent>
      <Viewer
        key={imageUrl}
        pictures={pictures && index >= 0 ? pictures : [{ imageUrl, caption }]}
        initialIndex={Math.max(0, index)}
        onClose={onClose}
      />
    </FullScreen>
  )
}

interface ViewerProps {
  pictures: ViewedPicture[]
  initialIndex: number
  onClose(): void
}

function Viewer({ pictures, initialIndex, onClose }: ViewerProps) {
  const { top, bottom } = useSafeAreaInsets()
  const { RWidth } = useResponsiveSize()
  const { t, language } = useTranslation()
  // The page nearest to the scroll offset, set while scrolling: at a width of 390, an offset of
  // 600 gives 1.54, so page 2. It is clamped because a list that bounces past its ends would give
  // -1 or `count`.
  const [position, setPosition] = useState(initialIndex)
  // While a page is zoomed the list can't scroll and the arrows are hidden, so that dragging moves
  // the enlarged picture and does not turn the page.
  const [isZoomed, setZoomed] = useState(false)
  const list = useRef<FlatList<ViewedPicture>>(null)
  const caption = pictures[position]?.caption
  const count = pictures.length

  // Does not check the range, and `scrollToIndex` throws outside it. The arrows are therefore
  // rendered only where there is a neighbour. `position` is left to `onScroll`.
  const turnPage = (by: number) => list.current?.scrollToIndex({ index: position + by })
  // `getItemLayout` lets the list jump to pages that it has not rendered yet, as
  // `initialScrollIndex` and `turnPage` need. It relies on pages exactly `RWidth` wide: page 3
  // starts at 1170 if the width is 390. Keys are indexes, so the same URL may occur twice.
  return (
    <View style={styles.screen}>
      <StatusBar icons="light" />
      <ZoomableList>
        <FlatList
          ref={list}
          horizontal
          pagingEnabled
          data={pictures}
          keyExtractor={(_, index) => String(index)}
          initialScrollIndex={initialIndex}
          initialNumToRender={1}
          maxToRenderPerBatch={1}
          windowSize={3}
          getItemLayout={(_, index) => ({ length: RWidth, offset: RWidth * index, index })}
          scrollEnabled={count > 1 && !isZoomed}
          showsHorizontalScrollIndicator={false}
          scrollEventThrottle={50}
          onScroll={({ nativeEvent: { contentOffset } }) =>
            setPosition(Math.min(count - 1, Math.max(0, Math.round(contentOffset.x / RWidth))))
          }
          renderItem={({ item }) => <Page picture={item} onZoomed={setZoomed} />}
        />
      </ZoomableList>
      <Pressable
        role="button"
        aria-label={t('shared.close')}
        onPress={onClose}
        style={[styles.button, { top: top + 20, right: 20 }]}
      >
        <Icon name="close" size={30} color="white" />
      </Pressable>
      {count > 1 && (
        <View style={[styles.counter, { top: top + 20 }]}>
          <CommonTypography variant="semiRegular" fontFamily="Medium" style={styles.white}>
            {formatDigits(`${position + 1} / ${count}`, language)}
          </CommonTypography>
        </View>
      )}
      {position > 0 && !isZoomed && (
        <Pressable
          role="button"
          aria-label={t('shared.previousPicture')}
          onPress={() => turnPage(-1)}
          style={[styles.button, styles.turn, { left: 8 }]}
        >
          <Icon name="chevron-back" size={28} color="white" />
        </Pressable>
      )}
      {position < count - 1 && !isZoomed && (
        <Pressable
          role="button"
          aria-label={t('shared.nextPicture')}
          onPress={() => turnPage(1)}
          style={[styles.button, styles.turn, { right: 8 }]}
        >
          <Icon name="chevron-forward" size={28} color="white" />
        </Pressable>
      )}
      {!!caption && (
        <View style={[styles.caption, { bottom: bottom + 40 }]}>
          <CommonTypography variant="semiRegular" style={styles.white}>
            {caption}
          </CommonTypography>
        </View>
      )}
    </View>
  )
}

interface PageProps {
  picture: ViewedPicture
  onZoomed(on: boolean): void
}

function Page({ picture: { imageUrl, caption }, onZoomed }: PageProps) {
  const { RWidth, RHeight } = useResponsiveSize()
  // Kept by the page, so each picture has its own spinner. The list unmounts pages far from the
  // current one, and these start loading anew when they return.
  const [loading, setLoading] = useState(true)
  const stopLoading = () => setLoading(false)
  // The width has to be the same `RWidth` that the list's `getItemLayout` counts with, or paging
  // would stop between pictures.
  const size = { width: RWidth, height: RHeight }
  return (
    <View style={size}>
      {loading && <ActivityIndicator color="white" size="large" style={StyleSheet.absoluteFill} />}
      <Zoomable onZoomed={onZoomed}>
        <Picture
          source={imageUrl}
          fit="contain"
          alt={caption ?? ''}
          onLoad={stopLoading}
          onError={stopLoading}
          style={size}
        />
      </Zoomable>
    </View>
  )
}

/**
 * The `marginTop` of -24 centres the arrows: they are 48 high, from an icon of 28 and twice 10 of
 * padding. The counter and the caption let touches through to the picture.
 */
const styles = StyleSheet.create({
  screen: { flex: 1, backgroundColor: 'black' },
  button: {
    position: 'absolute',
    padding: 10,
    borderRadius: 25,
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
  },
  turn: { top: '50%', marginTop: -24 },
  counter: {
    position: 'absolute',
    alignSelf: 'center',
    paddingVertical: 8,
    paddingHorizontal: 14,
    borderRadius: 18,
    backgroundColor: 'rgba(0, 0, 0, 0.5)',
    pointerEvents: 'none',
  },
  caption: {
    position: 'absolute',
    left: 20,
    right: 20,
    padding: 12,
    borderRadius: 8,
    backgroundColor: 'rgba(0, 0, 0, 0.6)',
    pointerEvents: 'none',
  },
  white: { color: 'white', textAlign: 'center' },
})
