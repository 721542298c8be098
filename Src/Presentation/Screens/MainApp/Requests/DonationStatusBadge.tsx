/*
 * Turns the status of an answer into a badge, using the status to look up both text and tone.
 */
import { Badge } from '@/Presentation/Components/Cards/Badge'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { DonationStatus } from '@/Services/Donations/donorRequest'

/**
 * A new DonationStatus value needs a tone here and a text under `answer`.
 */
const TONES = { PENDING: 'warning', ACCEPTED: 'good', REJECTED: 'bad' } as const

export function DonationStatusBadge({ status }: { status: DonationStatus }) {
  const { t } = useTranslation()
  return <Badge text={t(`createPost.specialPost.answer.${status}`)} tone={TONES[status]} />
}
