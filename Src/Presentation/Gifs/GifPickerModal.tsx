import { type ComponentRef, useRef, useState } from 'react'
import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { Sheet, SheetList } from '@/Platform/dialogs/Sheet'
import { Picture } from '@/Platform/photos/Picture'
import { hideKeyboard } from '@/Platform/touch/keyboard'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { SearchField } from '@/Presentation/Components/Form/SearchField'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { LoadNotice, RetryLine } from '@/Presentation/Loading/LoadNotice'
import { getEmptyReason } from '@/Presentation/Loading/pagedRows'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Gif } from '@/Services/Gifs/gifs'
import { useGifSearch } from './useGifSearch'

interface GifPickerModalProps {
  visible: boolean
  onClose(): void
  onSelectGif(url: string): void
}

/** A sheet with popular GIFs and a search. Each time it opens, it starts with the popular ones. */
export function GifPickerModal({ visible, onClose, onSelectGif }: GifPickerModalProps) {
  return (
    <Sheet visible={visible} onClose={onClose} heights={['80%']} testID="gif-picker">
      <Content onClose={onClose} onSelectGif={onSelectGif} />
    </Sheet>
  )
}

const COLUMNS = 3

function Content({ onClose, onSelectGif }: Omit<GifPickerModalProps, 'visible'>) {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const [text, setText] = useState('')
  const results = useGifSearch()
  const { rows: gifs, phase, problem, text: submitted, submit, more, retry } = results
  const isLoading = phase === 'loading' || phase === 'refreshing'

  const list = useRef<ComponentRef<typeof SheetList>>(null)

  const search = () => {
    hideKeyboard()
    list.current?.scrollToOffset({ offset: 0, animated: false })
    submit(text)
  }

  return (
    <View style={styles.content}>
      <View style={styles.header}>
        <CommonTypography fontFamily="Bold" role="heading" style={styles.grow}>
          {t('gifs.title')}
        </CommonTypography>
        <Pressable
          role="button"
          accessibilityLabel={t('shared.close')}
          hitSlop={12}
          onPress={onClose}
        >
          <Icon name="close" />
        </Pressable>
      </View>
      <View style={styles.search}>
        <SearchField
          placeholder={t('gifs.hint')}
          value={text}
          onChange={setText}
          busy={isLoading}
          onSubmit={search}
          style={styles.grow}
        />
        <RoundButton
          icon="search"
          label={t('gifs.search')}
          color="on_primary"
          background="primary"
          disabled={isLoading}
          onPress={search}
        />
      </View>
      <SheetList
        ref={list}
        data={gifs}
        keyExtractor={(gif: Gif) => gif.id}
        numColumns={COLUMNS}
        renderItem={({ item }: { item: Gif }) => (
          <Pressable
            role="button"
            accessibilityLabel={item.title || 'GIF'}
            onPress={() => {
              onSelectGif(item.url)
              onClose()
            }}
            style={styles.cell}
          >
            <Picture
              source={item.preview}
              style={[styles.picture, { backgroundColor: palette.surface4 }]}
            />
          </Pressable>
        )}
        onEndReached={more}
        onEndReachedThreshold={0.4}
        // GIFs cost data and battery: render only those near the visible part.
        initialNumToRender={6}
        windowSize={3}
        keyboardDismissMode="on-drag"
        ListFooterComponent={
          phase === 'loadingMore' ? (
            <ActivityIndicator color={palette.primary} style={styles.footer} />
          ) : problem && gifs.length > 0 ? (
            <RetryLine text={t('gifs.notLoaded')} onRetry={retry} />
          ) : null
        }
        ListEmptyComponent={
          getEmptyReason(results) === 'waiting' ? (
            <ActivityIndicator size="large" color={palette.primary} style={styles.loading} />
          ) : problem ? (
            <LoadNotice
              title={t('gifs.notLoaded')}
              // The texts for other problems only fit the app's own server, not the GIF service.
              problem={problem === 'connection' ? problem : undefined}
              onRetry={retry}
            />
          ) : (
            <LoadNotice title={t(submitted ? 'gifs.noneFound' : 'gifs.noneAvailable')} />
          )
        }
        contentContainerStyle={styles.grid}
      />
      <CommonTypography variant="small" color="secondaryContent" textStyle={styles.credit}>
        {t('gifs.poweredBy')}
      </CommonTypography>
    </View>
  )
}

const GAP = 6

const styles = StyleSheet.create({
  content: { flex: 1, gap: 12 },
  header: { flexDirection: 'row', alignItems: 'center', paddingHorizontal: 16 },
  grow: { flex: 1 },
  search: { flexDirection: 'row', gap: 8, paddingHorizontal: 16 },
  credit: { paddingBottom: 12, textAlign: 'center' },
  grid: { paddingHorizontal: 16 - GAP / 2, paddingBottom: 16 },
  cell: { width: `${100 / COLUMNS}%`, aspectRatio: 1, padding: GAP / 2 },
  picture: { flex: 1, borderRadius: 10 },
  footer: { height: 56 },
  loading: { height: 200 },
})
