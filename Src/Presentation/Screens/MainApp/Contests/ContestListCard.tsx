import { Pressable, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Contest } from '@/Services/Contests/contest'
import { ContestCover, Faces, Host, TimeLeft, Trophies } from './contestParts'
import { getContestAllowedTypeLabel, getContestDeadlineLabel } from './contestTexts'
import { JoinButton } from './JoinButton'
import { useOpenContest } from './useOpenContest'

/** A live contest in the list. */
export function ContestListCard({ contest }: { contest: Contest }) {
  const palette = useDravikTheme()
  const { RWidth } = useResponsiveSize()
  const { t, language } = useTranslation()
  const open = useOpenContest(contest)
  const { title, description, coverImage, endDate, participants } = contest
  const deadline = getContestDeadlineLabel(endDate, t, language)
  return (
    <Pressable
      role="link"
      aria-label={joinTexts(title, description, deadline)}
      onPress={open}
      style={[styles.card, { backgroundColor: surfaceColour(palette) }]}
    >
      <View style={[styles.cover, { height: RWidth * 0.46 }]}>
        <ContestCover url={coverImage} />
        <CommonTypography fontFamily="Bold" numberOfLines={2} textStyle={styles.title}>
          {title || t('contest.untitled')}
        </CommonTypography>
        <View style={styles.pills}>
          <TimeLeft endDate={endDate} />
        </View>
      </View>
      <View style={styles.body}>
        <View style={styles.row}>
          <Host contest={contest} line={getContestAllowedTypeLabel(contest, t)} />
          <JoinButton contest={contest} label={t('contest.joinNow')} />
        </View>
        {!!description && (
          <CommonTypography variant="semiRegular" numberOfLines={2}>
            {description}
          </CommonTypography>
        )}
        <CommonTypography variant="small" color="secondaryContent">
          {deadline}
        </CommonTypography>
        <View style={[styles.row, styles.stats, { borderColor: palette.base_300 }]}>
          <View style={styles.stat}>
            <Trophies size={24} />
            <CommonTypography variant="small" color="secondaryContent">
              {t('contest.prizes')}
            </CommonTypography>
          </View>
          <View style={[styles.divider, { backgroundColor: palette.base_300 }]} />
          <View style={styles.stat}>
            <Faces people={participants} />
            <CommonTypography variant="small" color="secondaryContent">
              {t('contest.currentWinners')}
            </CommonTypography>
          </View>
        </View>
      </View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  card: { marginHorizontal: 16, marginBottom: 14, borderRadius: 24, overflow: 'hidden' },
  cover: { justifyContent: 'flex-end', gap: 8, padding: 14 },
  title: { color: 'white' },
  pills: { flexDirection: 'row' },
  body: { gap: 10, padding: 14 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  stats: { paddingTop: 12, borderTopWidth: 1 },
  stat: { flex: 1, alignItems: 'center', justifyContent: 'flex-end', gap: 6, minHeight: 52 },
  divider: { width: 1, alignSelf: 'stretch' },
})
