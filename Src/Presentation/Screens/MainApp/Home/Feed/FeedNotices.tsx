import { ActivityIndicator, Pressable, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { FeedPostSkeleton } from '@/Presentation/Components/Post/FeedPostSkeleton'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useAppTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeedPhase, FeedProblem } from './feedState'

interface NoticeProps {
  phase: FeedPhase
  problem?: FeedProblem
  onRetry(): void
}

/** In place of the posts while there are none. */
export function FeedWithoutPosts({ phase, problem, onRetry }: NoticeProps) {
  const { RHeight } = useResponsiveSize()
  const { colors } = useAppTheme()
  const { t } = useTranslation('homeScreen')
  if (phase === 'loading' || phase === 'refreshing' || phase === 'loadingMore') {
    return Array.from({ length: Math.ceil(RHeight / 420) }, (_, at) => (
      <FeedPostSkeleton key={at} />
    ))
  }
  return (
    <View style={styles.page}>
      <CommonTypography variant="regular" fontFamily="Medium" textStyle={styles.centred}>
        {t(problem ? 'feed.notLoaded' : 'feed.nothing')}
      </CommonTypography>
      {problem && (
        <>
          <CommonTypography
            variant="semiRegular"
            textStyle={[styles.centred, { color: colors.secondaryContent }]}
          >
            {t(problem === 'connection' ? 'feed.offline' : 'feed.serverFailed')}
          </CommonTypography>
          <RetryButton onPress={onRetry} />
        </>
      )}
    </View>
  )
}

/** Above posts that could not be renewed. */
export function NotRefreshed({ onRetry }: { onRetry(): void }) {
  const { colors } = useAppTheme()
  const { t } = useTranslation('homeScreen')
  return (
    <View style={[styles.line, { backgroundColor: colors.base_300 }]}>
      <CommonTypography variant="semiRegular">{t('feed.notRefreshed')}</CommonTypography>
      <RetryButton onPress={onRetry} />
    </View>
  )
}

/** Below the posts, while more of them load or after that has failed. */
export function FeedFooter({ phase, onRetry }: NoticeProps) {
  const { colors } = useAppTheme()
  const { t } = useTranslation('homeScreen')
  if (phase === 'loadingMore') {
    return <ActivityIndicator size="small" color={colors.primary} style={styles.footer} />
  }
  if (phase !== 'moreFailed') return null
  return (
    <View style={[styles.line, styles.footer]}>
      <CommonTypography variant="semiRegular">{t('feed.noMore')}</CommonTypography>
      <RetryButton onPress={onRetry} />
    </View>
  )
}

function RetryButton({ onPress }: { onPress(): void }) {
  const { colors } = useAppTheme()
  const { t } = useTranslation('homeScreen')
  return (
    <Pressable
      role="button"
      onPress={onPress}
      hitSlop={8}
      style={({ pressed }) => [
        styles.retry,
        { backgroundColor: colors.primary },
        pressed && styles.pressed,
      ]}
    >
      <CommonTypography
        variant="semiRegular"
        fontFamily="Bold"
        textStyle={{ color: colors.on_primary }}
      >
        {t('shared.retry')}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  page: { alignItems: 'center', gap: 12, paddingHorizontal: 32, paddingVertical: 72 },
  centred: { textAlign: 'center' },
  line: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'space-between',
    gap: 12,
    paddingHorizontal: 16,
    paddingVertical: 10,
  },
  footer: { paddingVertical: 20 },
  retry: { paddingHorizontal: 16, paddingVertical: 8, borderRadius: 18 },
  pressed: { opacity: 0.7 },
})
