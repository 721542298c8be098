import { Dimensions, Image, StyleSheet, View } from 'react-native'
import { IC_TARNIVEL_LOGO } from '@/Presentation/Assets/images'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useResponsiveSize } from '@/Presentation/Theme/sizes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

const logoWidth = Math.min(Dimensions.get('window').width * 0.45, 180)

export function SplashScreen() {
  const { t } = useTranslation()
  const { dark, base_100 } = useDravikTheme()
  const { OrientationRS } = useResponsiveSize()
  const logo = { width: OrientationRS(logoWidth), height: OrientationRS(logoWidth * 0.22) }
  return (
    <View style={[styles.screen, { backgroundColor: dark ? base_100 : '#FFFFFF' }]}>
      <Image source={IC_TARNIVEL_LOGO} style={logo} resizeMode="contain" />
      <View style={styles.footer}>
        <CommonTypography
          fontFamily="Medium"
          textStyle={{ fontSize: 13, color: dark ? '#94A3B8' : '#64748B' }}
        >
          {t('settingsScreen.footer.madeInBangladesh')}
        </CommonTypography>
      </View>
    </View>
  )
}

const styles = StyleSheet.create({
  screen: { flex: 1, alignItems: 'center', justifyContent: 'center' },
  footer: { position: 'absolute', bottom: 40, left: 0, right: 0, alignItems: 'center' },
})
