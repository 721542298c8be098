import { StyleSheet, View } from 'react-native'
import { Card } from '@/Presentation/Components/Cards/Card'
import { Tile, Tiles } from '@/Presentation/Components/Cards/Figures'
import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { groupDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdCampaign } from '@/Services/Ads/campaign'
import { computeCampaignInsights } from '@/Services/Ads/insights'
import { adMoney, percentText } from '../../Promote/adTexts'

type HintKey =
  | 'reach'
  | 'impressions'
  | 'clicks'
  | 'follows'
  | 'ctr'
  | 'cpc'
  | 'cpm'
  | 'followRate'
  | 'guaranteed'
  | 'left'

/** The figures by which advertisers compare campaigns, each on a tile. */
export function KeyFigures({ campaign }: { campaign: AdCampaign }) {
  const { t, language } = useTranslation()
  const { stats, currency } = campaign
  const insights = computeCampaignInsights(campaign)
  const formatNumber = (value: number) => groupDigits(value, language)
  const formatMoney = (value: number) => adMoney(value, currency, language)
  const formatPercent = (value: number) => percentText(value, language)
  const getHint = (name: HintKey) => t(`campaigns.details.hints.${name}`)
  const tiles: [icon: IconName, value: string, label: string, hint: string][] = [
    ['people', formatNumber(stats.uniqueImpressions), t('campaigns.reach'), getHint('reach')],
    ['eye', formatNumber(stats.impressions), t('campaigns.impressions'), getHint('impressions')],
    ['finger-print', formatNumber(stats.clicks), t('campaigns.clicks'), getHint('clicks')],
    [
      'person-add',
      formatNumber(stats.follows),
      t('campaigns.details.followers'),
      getHint('follows'),
    ],
    ['trending-up', formatPercent(insights.ctr), t('campaigns.details.ctr'), getHint('ctr')],
    ['pricetag', formatMoney(insights.cpc), t('campaigns.details.cpc'), getHint('cpc')],
    ['cash', formatMoney(insights.cpm), t('campaigns.details.cpm'), getHint('cpm')],
    [
      'git-merge',
      formatPercent(insights.followRateFromClicks),
      t('campaigns.details.followRate'),
      getHint('followRate'),
    ],
    [
      'shield-checkmark',
      formatNumber(stats.guaranteedImpressions),
      t('campaigns.details.guaranteed'),
      getHint('guaranteed'),
    ],
    [
      'hourglass',
      formatNumber(insights.remainingGuaranteed),
      t('campaigns.details.guaranteedLeft'),
      getHint('left'),
    ],
  ]
  return (
    <Tiles>
      {tiles.map(([icon, value, label, hint]) => (
        <Tile key={label} icon={icon} value={value} label={label} hint={hint} />
      ))}
    </Tiles>
  )
}

/** The steps from views of the ad to clicks and new followers. */
export function FunnelCard({ campaign }: { campaign: AdCampaign }) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  const { stats, goal } = campaign
  const insights = computeCampaignInsights(campaign)
  const rateParams = (value: number) => ({ rate: percentText(value, language) })
  const steps: [label: string, count: number, note: string][] = [
    [t('campaigns.views'), stats.impressions, t('campaigns.details.viewsNote')],
    [
      t('campaigns.details.reached'),
      stats.uniqueImpressions,
      t('campaigns.details.reachedNote', rateParams(insights.uniqueReachRate)),
    ],
    [
      t('campaigns.clicks'),
      stats.clicks,
      t('campaigns.details.clicksNote', rateParams(insights.ctr)),
    ],
    [
      t('campaigns.follows'),
      stats.follows,
      goal === 'followers'
        ? t('campaigns.details.followsNote', rateParams(insights.followRateFromClicks))
        : t('campaigns.details.followsOther'),
    ],
  ]
  return (
    <Card title={t('campaigns.details.funnel')}>
      <View style={styles.steps}>
        {steps.map(([label, count, note]) => (
          <View key={label} style={[styles.step, { backgroundColor: palette.surface4 }]}>
            <CommonTypography variant="small" color="secondaryContent">
              {label}
            </CommonTypography>
            <CommonTypography variant="subHeading3" fontFamily="Bold">
              {groupDigits(count, language)}
            </CommonTypography>
            <CommonTypography variant="small" color="secondaryContent">
              {note}
            </CommonTypography>
          </View>
        ))}
      </View>
    </Card>
  )
}

const styles = StyleSheet.create({
  steps: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  step: { flexGrow: 1, flexBasis: '45%', gap: 4, padding: 12, borderRadius: 12 },
})
