import { Pressable, StyleSheet, View } from 'react-native'
import { Badge } from '@/Presentation/Components/Cards/Badge'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { EarnedSum } from '@/Presentation/Creator/EarnedSum'
import { earningKind } from '@/Presentation/Creator/earningKind'
import { PostFigures, PostPicture } from '@/Presentation/Creator/PostPicture'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { useEarningsFormat } from '@/Presentation/Wallet/useEarningsFormat'
import type { EarningsConfig, PostEarning } from '@/Services/Wallet/earnings'
import { watchTimeText } from '../../PostAnalytics/figures'

interface EarningRowProps {
  earning: PostEarning
  isOpen: boolean
  rates?: EarningsConfig
  onPress(): void
}

/** A post with its earnings. `isOpen` also shows their breakdown. */
export function EarningRow({ earning, isOpen, rates, onPress }: EarningRowProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  const { formatPercent } = useEarningsFormat()
  const { caption, thumbnailUrl, mediaUrl, views, likes, comments, avgWatchPercent } = earning
  return (
    <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
      <Pressable
        role="button"
        aria-expanded={isOpen}
        accessibilityHint={t('creator.details.open')}
        onPress={onPress}
        style={({ pressed }) => [styles.row, pressed && styles.pressed]}
      >
        <PostPicture kind={earningKind(earning)} picture={thumbnailUrl ?? mediaUrl} size={56} />
        <View style={styles.texts}>
          <CommonTypography variant="semiRegular" fontFamily="Medium" numberOfLines={2}>
            {caption ?? t('creator.content.noCaption')}
          </CommonTypography>
          <PostFigures views={views} likes={likes} comments={comments} />
          {avgWatchPercent !== undefined && (
            <CommonTypography variant="small" color="secondaryContent">
              {t('creator.details.average', { percent: formatPercent(avgWatchPercent) })}
            </CommonTypography>
          )}
        </View>
        <View style={styles.end}>
          <EarnedSum earning={earning} />
          <Icon
            name={isOpen ? 'chevron-up' : 'chevron-down'}
            size={18}
            color={palette.secondaryContent}
          />
        </View>
      </Pressable>
      {isOpen && <PostEarningDetail earning={earning} rates={rates} />}
    </View>
  )
}

/** The earnings of one post by views, likes and comments. */
function PostEarningDetail({ earning, rates }: Pick<EarningRowProps, 'earning' | 'rates'>) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const { formatMoney, formatRate, formatCount, formatMultiplier } = useEarningsFormat()
  const { views, likes, comments, baseRate, watchMultiplier, watchTimeTotal = 0 } = earning
  return (
    <View style={[styles.detail, { borderColor: palette.base_300 }]}>
      {earning.avgWatchPercent !== undefined && watchMultiplier !== undefined && (
        <Badge
          icon="time-outline"
          text={t('creator.details.averageMultiplier', {
            multiplier: formatMultiplier(watchMultiplier),
          })}
        />
      )}
      <EarningPart
        icon="eye-outline"
        title={t('creator.details.viewEarnings')}
        text={t('creator.details.viewSum', {
          count: formatCount(views),
          rate: formatRate(baseRate),
          multiplier: formatMultiplier(watchMultiplier),
        })}
        amount={formatMoney(earning.viewEarning)}
      />
      <EarningPart
        icon="heart-outline"
        title={t('creator.details.likeEarnings')}
        text={t('creator.details.likeSum', {
          count: formatCount(likes),
          rate: formatRate(rates?.likeRateBdt),
        })}
        amount={formatMoney(earning.likeEarning)}
      />
      <EarningPart
        icon="chatbubble-outline"
        title={t('creator.details.commentEarnings')}
        text={t('creator.details.commentSum', {
          count: formatCount(comments),
          rate: formatRate(rates?.commentRateBdt),
        })}
        amount={formatMoney(earning.commentEarning)}
      />
      <View style={[styles.total, { borderColor: palette.base_300 }]}>
        <CommonTypography fontFamily="Bold" textStyle={styles.texts}>
          {t('creator.details.total')}
        </CommonTypography>
        <CommonTypography fontFamily="Bold">{formatMoney(earning.totalEarning)}</CommonTypography>
      </View>
      {watchTimeTotal > 0 && (
        <CommonTypography variant="small" color="secondaryContent">
          {t('creator.details.watchTime', { time: watchTimeText(watchTimeTotal, language, t) })}
        </CommonTypography>
      )}
    </View>
  )
}

function EarningPart(props: { icon: IconName; title: string; text: string; amount: string }) {
  const { icon, title, text, amount } = props
  const palette = useDravikTheme()
  return (
    <View style={styles.part}>
      <Icon name={icon} size={18} color={palette.primary} />
      <View style={styles.texts}>
        <CommonTypography variant="semiRegular" fontFamily="Medium">
          {title}
        </CommonTypography>
        <CommonTypography variant="small" color="secondaryContent">
          {text}
        </CommonTypography>
      </View>
      <CommonTypography variant="semiRegular" fontFamily="Bold">
        {amount}
      </CommonTypography>
    </View>
  )
}

const styles = StyleSheet.create({
  card: { marginHorizontal: 16, marginBottom: 10, borderRadius: 14 },
  row: { flexDirection: 'row', gap: 12, padding: 12 },
  texts: { flex: 1, gap: 4 },
  end: { alignItems: 'flex-end', gap: 2 },
  detail: { gap: 12, margin: 12, marginTop: 0, paddingTop: 12, borderTopWidth: 1 },
  part: { flexDirection: 'row', alignItems: 'center', gap: 10 },
  total: { flexDirection: 'row', paddingTop: 10, borderTopWidth: 1 },
  pressed: { opacity: 0.7 },
})
