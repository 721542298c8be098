import { StyleSheet, View } from 'react-native'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Bar, Figure, Figures } from '@/Presentation/Components/Cards/Figures'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { groupedNumber } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdCampaign } from '@/Services/Ads/campaign'
import { keyIn } from '@/Services/Ads/options'
import { adMoney, percentText } from '../../Promote/adTexts'

const PLACES = { feed: 1, feels: 1, reels: 1, profile: 1, tarntalk: 1 }

/** The results of each placement, compared with the best one. */
export function PlacementsCard({ campaign }: { campaign: AdCampaign }) {
  const { t, language } = useTranslation()
  const { currency, stats } = campaign
  const places = stats.placementBreakdown
  const top = Math.max(1, places[0]?.impressions ?? 0)
  const number = (value: number) => groupedNumber(value, language)
  const nameOf = (placement: string) => {
    const known = keyIn(PLACES, placement)
    // A placement that this version does not know is shown by the server's name.
    return known
      ? t(`campaigns.details.places.${known}`)
      : placement.charAt(0).toUpperCase() + placement.slice(1)
  }
  return (
    <Card title={t('campaigns.details.placements')}>
      {places.length === 0 ? (
        <>
          <CommonTypography variant="semiRegular" fontFamily="Bold">
            {t('campaigns.details.noPlacements')}
          </CommonTypography>
          <SecondaryText>{t('campaigns.details.whyNoPlacements')}</SecondaryText>
        </>
      ) : (
        <SecondaryText>{t('campaigns.details.placementsNote')}</SecondaryText>
      )}
      {places.map(({ placement, impressions, clicks, follows, spend }) => {
        const share = (impressions / top) * 100
        return (
          <View key={placement} style={styles.place}>
            <View style={styles.between}>
              <CommonTypography variant="semiRegular" fontFamily="Bold">
                {nameOf(placement)}
              </CommonTypography>
              <SecondaryText>
                {t('campaigns.details.share', { rate: percentText(share, language) })}
              </SecondaryText>
            </View>
            <View style={styles.bar}>
              <Bar percent={share} />
            </View>
            <Figures>
              <Figure label={t('campaigns.details.views')} value={number(impressions)} />
              <Figure label={t('campaigns.clicks')} value={number(clicks)} />
              <Figure label={t('campaigns.follows')} value={number(follows)} />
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
  // `Bar` uses `flexGrow`: it fills the width only in a row.
  bar: { flexDirection: 'row' },
})
