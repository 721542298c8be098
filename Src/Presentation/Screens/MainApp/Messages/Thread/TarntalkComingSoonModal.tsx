import { IconDialog } from '@/Presentation/Components/Frame/IconDialog'
import { useTranslation } from '@/Presentation/Translations/translator'

interface TarntalkComingSoonModalProps {
  /** Which button was pressed. */
  kind: 'audio' | 'video'
  onDismiss(): void
}

/** Says that calls are not available yet. */
export function TarntalkComingSoonModal({ kind, onDismiss }: TarntalkComingSoonModalProps) {
  const { t } = useTranslation()
  return (
    <IconDialog
      visible
      isLarge
      icon={kind === 'video' ? 'videocam-outline' : 'call-outline'}
      title={t(kind === 'video' ? 'messages.videoCallTitle' : 'messages.voiceCallTitle')}
      message={t('messages.callsToCome')}
      more={t('messages.callsToComeMore')}
      closeLabel={t('messages.okay')}
      onClose={onDismiss}
    />
  )
}
