import { Card, SecondaryText } from '@/Presentation/Components/Cards/Card'
import { Figure, Figures } from '@/Presentation/Components/Cards/Figures'
import { shortDateTimeText } from '@/Presentation/Translations/dates'
import { formatDigits, formatStatistic } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdCampaign } from '@/Services/Ads/campaign'
import { adMoney } from '../Promote/adTexts'
import { totalsOf } from './managerRules'

interface OverviewProps {
  campaigns: AdCampaign[]
  /** The name of the page that the person acts as, if any. */
  pageName?: string
}

/** The results of all campaigns together. */
export function Overview({ campaigns, pageName }: OverviewProps) {
  const { t, language } = useTranslation()
  const { views, clicks, follows, spend, currency, liveCount, lastActivity } = totalsOf(campaigns)
  const formatShort = (value: number) => formatStatistic(value, language)
  const time = lastActivity
    ? shortDateTimeText(new Date(lastActivity), language)
    : t('campaigns.noActivity')
  return (
    <Card title={t('campaigns.overview')}>
      <SecondaryText>
        {pageName ? t('campaigns.aboutPage', { name: pageName }) : t('campaigns.about')}
      </SecondaryText>
      <Figures>
        <Figure label={t('campaigns.views')} value={formatShort(views)} />
        <Figure label={t('campaigns.clicks')} value={formatShort(clicks)} />
      </Figures>
      <Figures>
        <Figure label={t('campaigns.follows')} value={formatShort(follows)} />
        <Figure label={t('campaigns.spend')} value={adMoney(spend, currency, language)} />
      </Figures>
      {liveCount > 0 ? (
        <SecondaryText>
          {t('campaigns.live', {
            count: formatDigits(liveCount, language),
            time,
          })}
        </SecondaryText>
      ) : (
        <SecondaryText>{t('campaigns.noneLive')}</SecondaryText>
      )}
    </Card>
  )
}
