import { Badge, type Tone } from '@/Presentation/Components/Cards/Badge'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdCampaign, AdStatus } from '@/Services/Ads/campaign'
import { startDateIfBegun } from '@/Services/Ads/promotion'

const TONES: Record<AdStatus | 'ahead', Tone> = {
  draft: 'quiet',
  pending_payment: 'quiet',
  running: 'good',
  ahead: 'quiet',
  paused: 'warning',
  stopped: 'quiet',
  completed: 'quiet',
}

export function CampaignStatus({ campaign }: { campaign: AdCampaign }) {
  const { t } = useTranslation()
  // The server calls a paid campaign "running" even before its first day.
  const status =
    campaign.status === 'running' && !startDateIfBegun(campaign) ? 'ahead' : campaign.status
  return <Badge tone={TONES[status]} text={t(`campaigns.status.${status}`)} />
}
