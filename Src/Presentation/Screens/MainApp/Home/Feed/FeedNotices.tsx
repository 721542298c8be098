import { useEffect, useState } from 'react'
import { ActivityIndicator, StyleSheet } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { LoadNotice, RetryLine } from '@/Presentation/Loading/LoadNotice'
import { getEmptyReason, type PagedRows } from '@/Presentation/Loading/pagedRows'
import { FeedPostSkeleton } from '@/Presentation/Post/Card/FeedPostSkeleton'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

interface NoticeProps {
  feed: PagedRows<unknown>
  onRetry(): void
}

/** If posts load faster than this, placeholders would only flash, and rendering them takes time. */
const PLACEHOLDERS_AFTER_MS = 150

function Placeholders() {
  const { RHeight } = useResponsiveSize()
  const [isDue, setDue] = useState(false)
  useEffect(() => {
    const timer = setTimeout(() => setDue(true), PLACEHOLDERS_AFTER_MS)
    return () => clearTimeout(timer)
  }, [])
  if (!isDue) return null
  return Array.from({ length: Math.ceil(RHeight / 500) }, (_, i) => <FeedPostSkeleton key={i} />)
}

interface WithoutPostsProps extends NoticeProps {
  /** Whether the person hides the open category, or part of it, from their feed. */
  isCategoryHidden: boolean
}

/** Shown instead of posts: placeholders, a load error, or why there are none. */
export function FeedWithoutPosts({ feed, onRetry, isCategoryHidden }: WithoutPostsProps) {
  const { t } = useTranslation()
  const navigation = useAppNavigation()
  const reason = getEmptyReason(feed)
  if (reason === 'waiting') return <Placeholders />
  if (reason === 'failed') {
    const { problem } = feed
    return <LoadNotice isSmall title={t('feed.notLoaded')} problem={problem} onRetry={onRetry} />
  }
  if (!isCategoryHidden) return <LoadNotice title={t('feed.nothing')} />
  return (
    <LoadNotice
      icon="eye-off-outline"
      title={t('feed.leftOut')}
      message={t('feed.whyLeftOut')}
      action={{
        label: t('feed.toFilter'),
        onPress: () =>
          navigation.navigate('DashboardOverTabs', {
            screen: 'PrivacyScreen',
            params: { showsFilter: true },
          }),
      }}
    />
  )
}

/** The end of the feed: a spinner while more posts load, or a retry button if that has failed. */
export function FeedFooter({ feed: { phase }, onRetry }: NoticeProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  if (phase === 'loadingMore') {
    return <ActivityIndicator size="small" color={palette.primary} style={styles.spinner} />
  }
  return phase === 'moreFailed' && <RetryLine text={t('feed.noMore')} onRetry={onRetry} />
}

const styles = StyleSheet.create({ spinner: { paddingVertical: 20 } })
