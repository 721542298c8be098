import { StyleSheet, View } from 'react-native'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Figure, Figures, ProgressBar } from '@/Presentation/Components/Cards/Figures'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { groupDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdCampaign } from '@/Services/Ads/campaign'
import { parseOption } from '@/Services/Ads/options'
import { adMoney, percentText } from '../../Promote/adTexts'

const KNOWN_PLACEMENTS = { feed: 1, feels: 1, reels: 1, profile: 1, tarntalk: 1 }

/** The results of each placement, compared with the best one. */
export function PlacementsCard({ campaign }: { campaign: AdCampaign }) {
  const { t, language } = useTranslation()
  const { currency, stats } = campaign
  const placements = stats.placementBreakdown
  const maxImpressions = Math.max(1, placements[0]?.impressions ?? 0)
  const formatNumber = (value: number) => groupDigits(value, language)
  const placementName = (placement: string) => {
    const knownPlacement = parseOption(KNOWN_PLACEMENTS, placement)
    // A placement that this version does not know is shown by the server's name.
    return knownPlacement
      ? t(`campaigns.details.places.${knownPlacement}`)
      : placement.charAt(0).toUpperCase() + placement.slice(1)
  }
  return (
    <Card title={t('campaigns.details.placements')}>
      {placements.length === 0 ? (
        <>
          <CommonTypography variant="semiRegular" fontFamily="Bold">
            {t('campaigns.details.noPlacements')}
          </CommonTypography>
          <SecondaryText>{t('campaigns.details.whyNoPlacements')}</SecondaryText>
        </>
      ) : (
        <SecondaryText>{t('campaigns.details.placementsNote')}</SecondaryText>
      )}
      {placements.map(({ placement, impressions, clicks, follows, spend }) => {
        const share = (impressions / maxImpressions) * 100
        return (
          <View key={placement} style={styles.place}>
            <View style={styles.between}>
              <CommonTypography variant="semiRegular" fontFamily="Bold">
                {placementName(placement)}
              </CommonTypography>
              <SecondaryText>
                {t('campaigns.details.share', { rate: percentText(share, language) })}
              </SecondaryText>
            </View>
            <View style={styles.bar}>
              <ProgressBar percent={share} />
            </View>
            <Figures>
              <Figure label={t('campaigns.details.views')} value={formatNumber(impressions)} />
              <Figure label={t('campaigns.clicks')} value={formatNumber(clicks)} />
              <Figure label={t('campaigns.follows')} value={formatNumber(follows)} />
            </Figures>
            {spend !== undefined && (
              <SecondaryText>
                {t('campaigns.details.spend', { amount: adMoney(spend, currency, language) })}
              </SecondaryText>
            )}
          </View>
        )
      })}
    </Card>
  )
}

const styles = StyleSheet.create({
  place: { gap: 8, paddingTop: 4 },
  between: { flexDirection: 'row', justifyContent: 'space-between', gap: 12 },
  // `ProgressBar` uses `flexGrow`: it fills the width only in a row.
  bar: { flexDirection: 'row' },
})
