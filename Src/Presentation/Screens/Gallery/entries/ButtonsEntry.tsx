import { useState } from 'react'
import { CommonButton } from '@/Presentation/Components/CommonButton'
import { Icon } from '@/Presentation/Components/Icon'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { State } from './State'

export function ButtonsEntry() {
  const palette = useDravikTheme()
  const { t } = useTranslation('authOnboardingStack')
  const [loading, setLoading] = useState(false)
  const label = t('screens.LoginScreen.content.actionButton')
  return (
    <>
      <State name="primary; a press loads for a second">
        <CommonButton
          label={label}
          loading={loading}
          disabled={loading}
          onPress={() => {
            setLoading(true)
            setTimeout(() => setLoading(false), 1000)
          }}
        />
      </State>
      <State name="loading">
        <CommonButton label={label} loading disabled />
      </State>
      <State name="outline">
        <CommonButton label={label} variant="outline" labelStyle={{ color: palette.primary }} />
      </State>
      <State name="round, with icons">
        <CommonButton
          label={label}
          rounded="round"
          leftIcon={<Icon name="mail" color="white" />}
          rightIcon={<Icon name="arrow-forward" color="white" />}
        />
      </State>
      <State name="primarySmall, badge">
        <CommonButton label={label} variant="primarySmall" />
        <CommonButton label={label} variant="badge" rounded="none" />
      </State>
    </>
  )
}
