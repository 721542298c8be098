import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { LoadNotice } from '@/Presentation/Loading/LoadNotice'
import { Spinner } from '@/Presentation/Loading/PagedList'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useReturn } from '@/Presentation/Loading/useReturn'
import { useTranslation } from '@/Presentation/Translations/translator'
import { getPrivacySettings } from '@/Services/Users/privacy'
import { PrivacyEditor } from './PrivacyEditor'

/** Who sees the person, who may turn to them, and what their feed leaves out. */
export function PrivacyScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  // Nothing is guessed: what a form shows without having read it would be saved as the person's word.
  const record = useRecord('privacy', { load: getPrivacySettings })
  useReturn(record.renew)
  if (record.value) return <PrivacyEditor record={record} settings={record.value} />
  return (
    <ScreenFrame name="PrivacyScreen" title={t('privacy.title')} ground="cards">
      {record.problem ? (
        <LoadNotice
          title={t('privacy.notLoaded')}
          problem={record.problem}
          onRetry={() => void record.refresh()}
        />
      ) : (
        <Spinner />
      )}
    </ScreenFrame>
  )
}
