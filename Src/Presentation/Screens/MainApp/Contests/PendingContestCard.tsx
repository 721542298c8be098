import { Pressable, StyleSheet, View } from 'react-native'
import { Badge } from '@/Presentation/Components/Cards/Badge'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { Contest } from '@/Services/Contests/contest'
import { tintStyle } from '../Requests/requestParts'
import { Host } from './contestParts'
import { getContestAllowedTypeLabel, getContestSubmissionLabel } from './contestTexts'
import { useOpenContest } from './useOpenContest'

/** One of the viewer's own contests that awaits approval by the staff. */
export function PendingContestCard({ contest }: { contest: Contest }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const openContest = useOpenContest(contest)
  const { title, description, winnerCount, prizes } = contest
  return (
    <Pressable
      role="link"
      aria-label={joinTexts(title, description || t('contest.waitingApproval'))}
      onPress={openContest}
      style={[styles.card, tintStyle(palette)]}
    >
      <View style={styles.row}>
        <Badge icon="time-outline" text={t('contest.pendingApproval')} />
        <CommonTypography variant="small" color="secondaryContent" textStyle={styles.end}>
          {t('contest.submitted', { value: getContestSubmissionLabel(contest, t, language) })}
        </CommonTypography>
      </View>
      <CommonTypography fontFamily="Bold" numberOfLines={2}>
        {title || t('contest.untitled')}
      </CommonTypography>
      <CommonTypography variant="semiRegular" color="secondaryContent" numberOfLines={3}>
        {description || t('contest.waitingApproval')}
      </CommonTypography>
      <View style={styles.pills}>
        <Badge tone="quiet" text={getContestAllowedTypeLabel(contest, t)} />
        <Badge
          tone="quiet"
          text={t('contest.winners', {
            count: formatDigits(winnerCount || prizes.length, language),
          })}
        />
      </View>
      <View style={styles.row}>
        <Host contest={contest} line={t('contest.visibleAfterApproval')} />
        <Badge tone="quiet" text={t('contest.review')} />
      </View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  card: { gap: 10, padding: 14, borderWidth: 1, borderRadius: 24 },
  row: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  end: { flex: 1, textAlign: 'right' },
  pills: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
})
