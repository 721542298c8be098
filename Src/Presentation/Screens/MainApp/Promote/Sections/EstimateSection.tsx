import { Badge } from '@/Presentation/Components/Cards/Badge'
import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Figure, Figures } from '@/Presentation/Components/Cards/Figures'
import { groupDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdsConfig } from '@/Services/Ads/adsConfig'
import type { AdPlan } from '@/Services/Ads/campaign'
import { calculateAdEstimate } from '@/Services/Ads/estimate'
import { calculatePrice } from '@/Services/Ads/price'
import { rangeText } from '../adTexts'

/** The expected results of the campaign, updated while the budget slider moves. */
export function EstimateSection({ plan, config }: { plan: AdPlan; config: AdsConfig }) {
  const { t, language } = useTranslation()
  const estimate = calculateAdEstimate(plan)
  const formatNumber = (value: number) => groupDigits(value, language)
  const explanationKey =
    plan.goal === 'video_views' ? 'views' : plan.goal === 'followers' ? 'followers' : 'other'
  return (
    <Card title={t('promote.estimate.title')}>
      <Figures>
        <Figure
          label={t('promote.estimate.daily')}
          value={rangeText(estimate.dailyReachMin, estimate.dailyReachMax, language)}
        />
        <Figure
          label={t(`promote.goals.${plan.goal}.estimated`)}
          value={formatNumber(estimate.totalResults)}
        />
      </Figures>
      <Figures>
        <Figure
          label={t('promote.estimate.guaranteed')}
          value={formatNumber(calculatePrice(plan, config).guaranteedImpressions)}
        />
        {plan.cta !== 'NONE' && plan.cta !== 'FOLLOW' && (
          <Figure
            label={t('promote.estimate.clicks')}
            value={t('promote.estimate.perDay', { count: formatNumber(estimate.clickEstimate) })}
          />
        )}
      </Figures>
      <Badge icon="sparkles-outline" text={t(`promote.estimate.${estimate.lowCostHint}`)} />
      <SecondaryText>{`${t(`promote.estimate.${explanationKey}`)} ${t('promote.estimate.note')}`}</SecondaryText>
    </Card>
  )
}
