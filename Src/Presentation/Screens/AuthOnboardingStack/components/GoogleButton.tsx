import { StyleSheet } from 'react-native'
import { Picture } from '@/Platform/photos/Picture'
import { IC_GOOGLE } from '@/Presentation/Assets/images'
import { CommonButton } from '@/Presentation/Components/Buttons/CommonButton'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

interface GoogleButtonProps {
  busy: boolean
  disabled: boolean
  onPress: () => void
}

export function GoogleButton({ busy, disabled, onPress }: GoogleButtonProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation('authOnboardingStack')
  return (
    <CommonButton
      label={t('signIn.google.action')}
      variant="outline"
      leftIcon={<Picture source={IC_GOOGLE} style={styles.mark} />}
      buttonStyle={{ backgroundColor: palette.base_100 }}
      loading={busy}
      disabled={busy || disabled}
      onPress={onPress}
    />
  )
}

const styles = StyleSheet.create({ mark: { width: 22, height: 22, marginRight: -6 } })
