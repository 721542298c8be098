import { Pressable, StyleSheet, View } from 'react-native'
import { useAppNavigation } from '@/Core/Navigation/routes'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { requireSignIn } from '@/Presentation/Relations/guardedActions'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { FeedItem } from '@/Services/Posts/reading/records'
import { daysToContestEnd } from './contestEnd'

/** Shown on a contest entry. A press opens the contest. */
export function ContestBanner({ post }: { post: Pick<FeedItem, 'contest' | 'contestId'> }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const navigation = useAppNavigation()
  const { contest, contestId } = post
  const id = contest?.id || contestId
  const daysToEnd = daysToContestEnd(contest?.endDate)
  const contestEndsLabel =
    daysToEnd === 'ended'
      ? t('postCard.contestEnded')
      : daysToEnd === 0
        ? t('postCard.contestEndsToday')
        : daysToEnd && t('postCard.contestEnds', { count: formatDigits(daysToEnd, language) })

  const openContestDetails = () => {
    if (!id || !requireSignIn()) return
    const params = { contestId: String(id), known: contest }
    navigation.navigate(
      'MainApp',
      {
        screen: 'ContestStack',
        params: { screen: 'ContestDetailsScreen', params, initial: false },
      },
      { pop: true },
    )
  }

  return (
    <Pressable
      role="link"
      onPress={openContestDetails}
      style={({ pressed }) => [
        styles.row,
        { borderColor: `${palette.primary}40`, backgroundColor: `${palette.primary}0D` },
        pressed && styles.pressed,
      ]}
    >
      <View style={[styles.tile, { backgroundColor: palette.primary }]}>
        <Icon name="trophy" size={20} color={palette.on_primary} />
      </View>
      <View style={styles.texts}>
        <CommonTypography variant="small" color="primaryText">
          {t('postCard.contest')}
        </CommonTypography>
        <CommonTypography variant="semiRegular" fontFamily="Bold" numberOfLines={1}>
          {contest?.title || t('postCard.openContest')}
        </CommonTypography>
        {contestEndsLabel && (
          <CommonTypography variant="small" color="secondaryContent">
            {contestEndsLabel}
          </CommonTypography>
        )}
      </View>
      {daysToEnd !== 'ended' && (
        <View style={[styles.pill, { backgroundColor: palette.primary }]}>
          <CommonTypography variant="small" fontFamily="Bold" color="on_primary">
            {t('postCard.joinContest')}
          </CommonTypography>
        </View>
      )}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    marginTop: 12,
    marginHorizontal: 16,
    padding: 12,
    borderWidth: 1,
    borderRadius: 16,
  },
  pressed: { opacity: 0.8 },
  tile: {
    alignItems: 'center',
    justifyContent: 'center',
    width: 40,
    height: 40,
    borderRadius: 12,
  },
  texts: { flex: 1, gap: 2 },
  pill: { paddingVertical: 8, paddingHorizontal: 14, borderRadius: 16 },
})
