import { Badge, type Tone } from '@/Presentation/Components/Cards/Badge'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { AdStatus } from '@/Services/Ads/campaign'

const TONES: Record<AdStatus, Tone> = {
  draft: 'quiet',
  pending_payment: 'quiet',
  running: 'good',
  paused: 'warning',
  stopped: 'quiet',
  completed: 'quiet',
}

export function CampaignStatus({ status }: { status: AdStatus }) {
  const { t } = useTranslation()
  return <Badge tone={TONES[status]} text={t(`campaigns.status.${status}`)} />
}
