import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { SmallButton } from '@/Presentation/Components/Buttons/SmallButton'
import { Skeleton } from '@/Presentation/Components/Cards/Skeleton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { LoadNotice, RetryLine } from '@/Presentation/Loading/LoadNotice'
import { getEmptyReason } from '@/Presentation/Loading/pagedRows'
import type { PagedListState } from '@/Presentation/Loading/usePagedList'
import { PeopleToKnow } from '@/Presentation/Relations/PeopleToKnow'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { VideoTab } from '@/Services/Dodar/videoPages'
import type { FeelEntry } from '@/Services/Dodar/videoPosts'
import { TABS_HEIGHT } from './DodarHeader'

/** The placeholder until the first video has loaded. */
export function DodarSkeleton() {
  return (
    <View testID="dodar-skeleton" style={styles.skeleton}>
      <ActivityIndicator color="#FF4e8c" style={styles.spinner} />
      <Skeleton width="35%" height={14} />
      <View style={styles.row}>
        <Skeleton width={44} height={44} borderRadius={22} />
        <View style={styles.lines}>
          <Skeleton width="80%" height={12} />
          <Skeleton width="55%" height={12} />
        </View>
      </View>
      <View style={styles.row}>
        {[64, 88, 72].map((width) => (
          <Skeleton key={width} width={width} height={24} borderRadius={12} />
        ))}
      </View>
    </View>
  )
}

interface NoVideosProps {
  activeTab: VideoTab
  list: PagedListState<FeelEntry>
  onSelectTab(tab: VideoTab): void
}

/** Shown while there are no videos: because they are loading, failed to load, or do not exist. */
export function NoVideos({ activeTab, list, onSelectTab }: NoVideosProps) {
  const { t } = useTranslation()
  const { top } = useSafeAreaInsets()
  const { problem, refresh } = list
  const reason = getEmptyReason(list)
  if (reason === 'failed') {
    return (
      <View style={styles.notice}>
        <LoadNotice title={t('dodar.notLoaded')} problem={problem} onRetry={refresh} />
      </View>
    )
  }
  if (reason === 'waiting') return <DodarSkeleton />
  const isTrending = activeTab === 'trending'
  return (
    <View style={[styles.notice, { paddingTop: top + TABS_HEIGHT, paddingBottom: 0 }]}>
      <LoadNotice
        isSmall={!isTrending}
        title={t(isTrending ? 'dodar.noTrending' : 'dodar.noFollowing')}
        message={t(isTrending ? 'dodar.whyNoTrending' : 'dodar.whyNoFollowing')}
      />
      {!isTrending && (
        <>
          <CommonButton
            label={t('dodar.seeTrending')}
            onPress={() => onSelectTab('trending')}
            buttonStyle={styles.button}
          />
          <PeopleToKnow />
        </>
      )}
    </View>
  )
}

interface VideosEndProps {
  activeTab: VideoTab
  list: PagedListState<FeelEntry>
}

/** Below the last video: a spinner, a retry button or, at the end of the list, what to do next. */
export function VideosEnd({ activeTab, list: { phase, retry, refresh } }: VideosEndProps) {
  const { t } = useTranslation()
  if (phase === 'loadingMore') return <ActivityIndicator color="#FF4e8c" style={styles.more} />
  if (phase === 'moreFailed') return <RetryLine text={t('shared.noMoreLoaded')} onRetry={retry} />
  if (phase !== 'ended') return null
  if (activeTab === 'following') return <PeopleToKnow />
  return (
    <View style={styles.end}>
      <CommonTypography color="secondaryContent">{t('dodar.allSeen')}</CommonTypography>
      <SmallButton icon="refresh" label={t('dodar.fromStart')} onPress={() => void refresh()} />
    </View>
  )
}

const styles = StyleSheet.create({
  skeleton: {
    flex: 1,
    justifyContent: 'flex-end',
    gap: 16,
    padding: 20,
    backgroundColor: 'black',
  },
  spinner: { position: 'absolute', top: '50%', alignSelf: 'center' },
  row: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  lines: { flex: 1, gap: 8 },
  notice: { flex: 1, justifyContent: 'center', paddingBottom: 40, backgroundColor: 'black' },
  more: { height: 72 },
  end: { alignItems: 'center', gap: 12, padding: 24 },
  button: { alignSelf: 'center', marginBottom: 28 },
})
