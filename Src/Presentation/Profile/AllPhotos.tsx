import { useState } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { FullScreen } from '@/Platform/photos/FullScreen'
import { Picture } from '@/Platform/photos/Picture'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { FullScreenImageViewer } from '@/Presentation/Components/Pictures/FullScreenImageViewer'
import { PagedList } from '@/Presentation/Loading/PagedList'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import {
  type Author,
  extractPhotoUrlsFromPosts,
  loadAuthorPosts,
} from '@/Services/Profiles/profilePosts'

const POSTS_PER_PAGE = 20
const PHOTOS_PER_ROW = 3

interface AllPhotosProps {
  author: Author
  /** The photos that the profile already shows: rendered until the first page has loaded. */
  known: string[]
  onClose(): void
}

/** Every photo that a person or a page has posted. */
export function AllPhotos({ onClose, ...grid }: AllPhotosProps) {
  const { t } = useTranslation()
  return (
    <FullScreen visible onBack={onClose} animation="slide">
      <ScreenFrame name="all-photos" title={t('profile.allPhotosTitle')} onBack={onClose}>
        <Grid {...grid} />
      </ScreenFrame>
    </FullScreen>
  )
}

const splitIntoRows = (photos: string[]): string[][] =>
  Array.from({ length: Math.ceil(photos.length / PHOTOS_PER_ROW) }, (_, row) =>
    photos.slice(row * PHOTOS_PER_ROW, (row + 1) * PHOTOS_PER_ROW),
  )

function Grid({ author, known: initialPhotos }: Pick<AllPhotosProps, 'author' | 'known'>) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const [viewedUrl, setViewedUrl] = useState<string>()
  const photos = usePagedList<string>(`${author.isPage} ${author.key}`, {
    keyOf: (url) => url,
    async load({ offset }) {
      const query = { limit: POSTS_PER_PAGE, offset }
      const { posts, receivedCount } = await loadAuthorPosts(author, query)
      return {
        rows: extractPhotoUrlsFromPosts(posts),
        receivedCount,
      }
    },
    getCached: () => initialPhotos,
    minRows: 18,
  })
  const list = {
    ...photos,
    rows: splitIntoRows(photos.rows),
    keyOf: (row: string[]) => String(row[0]),
  }
  return (
    <>
      <PagedList
        list={list}
        // Retries a failed refresh from the first page. The default, a silent refetch, could set a
        // wrong offset for the next page: it subtracts removed photos, but the offset counts posts.
        onRetry={photos.refresh}
        texts={{ none: t('profile.noPhotos') }}
        renderItem={(row) => (
          <View style={styles.row}>
            {row.map((url) => (
              <Pressable
                key={url}
                role="button"
                accessibilityLabel={t('profile.photo', { number: '' }).trim()}
                onPress={() => setViewedUrl(url)}
                style={styles.cell}
              >
                <Picture
                  source={url}
                  recycleKey={url}
                  style={[styles.photo, { backgroundColor: palette.base_400 }]}
                />
              </Pressable>
            ))}
          </View>
        )}
      />
      <FullScreenImageViewer
        visible={viewedUrl !== undefined}
        imageUrl={viewedUrl}
        pictures={photos.rows.map((imageUrl) => ({ imageUrl }))}
        onClose={() => setViewedUrl(undefined)}
      />
    </>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', paddingHorizontal: 1 },
  cell: { width: '33.333%', padding: 1 },
  photo: { aspectRatio: 1 },
})
