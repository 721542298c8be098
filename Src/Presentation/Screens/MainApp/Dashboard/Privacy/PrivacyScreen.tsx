import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { Loaded } from '@/Presentation/Loading/Loaded'
import { useRecord } from '@/Presentation/Loading/useRecord'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useTranslation } from '@/Presentation/Translations/translator'
import { getPrivacySettings } from '@/Services/Users/privacy'
import { PrivacyEditor } from './PrivacyEditor'

/** Settings for who sees the person, who may contact them, and what their feed hides. */
export function PrivacyScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  // Shows no settings until the server has answered: cached or default ones could be wrong.
  const record = useRecord('privacy', { load: getPrivacySettings })
  useRefetchOnFocus(record.refetch)
  return (
    <Loaded
      record={record}
      texts={{ failed: t('privacy.notLoaded') }}
      wrapNotice={(notice) => (
        <ScreenFrame name="PrivacyScreen" title={t('privacy.title')} background="cards">
          {notice}
        </ScreenFrame>
      )}
    >
      {(settings, outOfDateLine) => (
        <PrivacyEditor record={record} settings={settings} outOfDateLine={outOfDateLine} />
      )}
    </Loaded>
  )
}
