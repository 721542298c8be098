import { ScrollView, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useHideTabBarOnFocus } from '@/Presentation/Hooks/useHideTabBarOnFocus'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

const SECTIONS = [
  'acceptance',
  'eligibility',
  'conduct',
  'ownership',
  'privacy',
  'termination',
  'changes',
] as const

export function TermsScreen() {
  useHideTabBarOnFocus()
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const { bottom } = useSafeAreaInsets()
  return (
    <ScreenFrame
      name="TermsScreen"
      title={t('settingsScreen.legal.termsPolicies')}
      background="cards"
    >
      <ScrollView contentContainerStyle={{ padding: 16, paddingBottom: bottom + 24 }}>
        <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
          <CommonTypography textStyle={styles.text}>{t('legal.terms.welcome')}</CommonTypography>
          {SECTIONS.map((name) => (
            <View key={name} style={styles.section}>
              <CommonTypography role="heading" variant="semiRegular" fontFamily="Bold">
                {t(`legal.terms.${name}.heading`)}
              </CommonTypography>
              <CommonTypography variant="semiRegular" textStyle={styles.text}>
                {t(`legal.terms.${name}.text`)}
              </CommonTypography>
            </View>
          ))}
          <CommonTypography variant="small" color="secondaryContent">
            {t('legal.terms.lastUpdated')}
          </CommonTypography>
        </View>
      </ScrollView>
    </ScreenFrame>
  )
}

const styles = StyleSheet.create({
  card: { gap: 20, borderRadius: 16, padding: 20 },
  section: { gap: 6 },
  text: { lineHeight: 22 },
})
