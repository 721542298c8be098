import { useEffect, useEffectEvent, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Sheet, SheetList } from '@/Platform/dialogs/Sheet'
import type { SheetProps } from '@/Platform/dialogs/Sheet.types'
import { SearchField } from '@/Presentation/Components/Form/SearchField'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useIsMounted } from '@/Presentation/Hooks/useIsMounted'
import { LoadNotice, RetryLine } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { getEmptyReason } from '@/Presentation/Loading/pagedRows'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { MusicDisplayItem } from '@/Services/Music/mapMusic'
import { SoundRow } from './SoundRow'
import { soundKey, useSoundList } from './useSoundList'
import { useSoundPlayer } from './useSoundPlayer'

interface SoundSheetProps {
  visible: boolean
  onClose(): void
  isChosen(sound: MusicDisplayItem): boolean
  /** `true` closes the sheet. While a promise is pending, no other sound can be chosen. */
  onChoose(sound: MusicDisplayItem): boolean | Promise<boolean>
  /** Called when a play button is pressed, so that the caller can stop its own audio. */
  onListen?(): void
  heights?: SheetProps['heights']
  pageSize?: number
  /** The volume at which sounds are played here, from 0 to 1. */
  volume?: number
}

/**
 * A sheet with sounds to search, play and choose from. The list loads when the sheet is mounted, so
 * that it is ready when the sheet opens, and keeps its search while the sheet is closed.
 */
export function SoundSheet(props: SoundSheetProps) {
  const { visible, onClose, heights = ['60%', '90%'], pageSize = 20, volume = 0.5 } = props
  const { t } = useTranslation()
  const sounds = useSoundList(pageSize)
  const player = useSoundPlayer(volume)
  const retryIfFailed = useEffectEvent(() => {
    if (sounds.problem) sounds.retry()
  })
  useEffect(() => {
    if (visible) retryIfFailed()
  }, [visible])
  const close = () => {
    player.stop()
    onClose()
  }
  return (
    <Sheet
      visible={visible}
      onClose={close}
      heights={heights}
      title={t('sounds.choose')}
      testID="sound-sheet"
    >
      <Content {...props} onClose={close} sounds={sounds} player={player} />
    </Sheet>
  )
}

interface ContentProps extends SoundSheetProps {
  sounds: ReturnType<typeof useSoundList>
  player: ReturnType<typeof useSoundPlayer>
}

function Content({ sounds, player, isChosen, onChoose, onListen, onClose }: ContentProps) {
  const { t } = useTranslation()
  const [chosenKey, setChosenKey] = useState<string>()
  const isOpen = useIsMounted()
  const { rows, phase, problem, text, search, more, retry } = sounds

  const choose = async (sound: MusicDisplayItem) => {
    if (chosenKey) return
    player.stop()
    setChosenKey(soundKey(sound))
    const shouldClose = await Promise.resolve(onChoose(sound)).catch(() => false)
    setChosenKey(undefined)
    // The list may have been closed and opened again while the sound was loading.
    if (shouldClose && isOpen()) onClose()
  }

  return (
    <View style={styles.content}>
      <CommonTypography role="heading" fontFamily="Bold" textStyle={styles.title}>
        {t('sounds.choose')}
      </CommonTypography>
      <SearchField
        placeholder={t('sounds.search')}
        value={text}
        onChange={sounds.setText}
        style={styles.search}
      />
      <SheetList
        // A new list starts at the top.
        key={search}
        data={rows}
        keyExtractor={soundKey}
        renderItem={({ item }: { item: MusicDisplayItem }) => {
          const isCurrent = player.audioUrl === item.audio
          return (
            <SoundRow
              sound={item}
              playState={isCurrent ? (player.isPreparing ? 'soon' : 'now') : 'no'}
              isChosen={isChosen(item)}
              isPreparing={chosenKey === soundKey(item)}
              disabled={!!chosenKey}
              onListen={() => {
                onListen?.()
                player.toggle(item.audio)
              }}
              onChoose={() => void choose(item)}
            />
          )
        }}
        onEndReached={more}
        onEndReachedThreshold={0.3}
        initialNumToRender={8}
        windowSize={5}
        keyboardShouldPersistTaps="handled"
        keyboardDismissMode="on-drag"
        ListFooterComponent={
          phase === 'loadingMore' ? (
            <Spinner />
          ) : problem && rows.length ? (
            <RetryLine text={t('sounds.listFailed')} onRetry={retry} />
          ) : null
        }
        ListEmptyComponent={
          getEmptyReason(sounds) === 'waiting' ? (
            <Spinner text={t('sounds.loading')} />
          ) : problem ? (
            <LoadNotice title={t('sounds.listFailed')} problem={problem} onRetry={retry} />
          ) : (
            <LoadNotice title={t(search ? 'sounds.noneFound' : 'sounds.none')} />
          )
        }
        contentContainerStyle={styles.list}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  content: { flex: 1, gap: 10 },
  title: { textAlign: 'center' },
  search: { marginHorizontal: 16 },
  list: { paddingBottom: 24 },
})
