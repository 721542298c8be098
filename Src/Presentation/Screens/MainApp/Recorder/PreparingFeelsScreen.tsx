import { useEffect } from 'react'
import { ActivityIndicator, StyleSheet, View } from 'react-native'
import { useAppNavigation, useRouteParams } from '@/Core/Navigation/routes'
import { afterTransition } from '@/Platform/screens/afterTransition'
import { ScreenFrame } from '@/Presentation/Components/Frame/ScreenFrame'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

/** Shown during the transition to the preview, whose player would make the transition stutter. */
export function PreparingFeelsScreen() {
  const { t } = useTranslation()
  const palette = useDravikTheme()
  const navigation = useAppNavigation()
  const clip = useRouteParams<'PreparingFeelsScreen'>()
  useEffect(
    () => afterTransition(() => clip && navigation.replace('PreviewFeelsScreen', clip)),
    [navigation, clip],
  )
  const key = clip?.importSource === 'gallery' ? 'opening' : 'preparing'
  return (
    <ScreenFrame name="PreparingFeelsScreen">
      <View style={styles.page}>
        <View style={[styles.card, { backgroundColor: surfaceColour(palette) }]}>
          <ActivityIndicator size="large" color={palette.primary} />
          <CommonTypography fontFamily="Bold" textStyle={styles.centred}>
            {t(`recorder.${key}`)}
          </CommonTypography>
          <CommonTypography
            variant="semiRegular"
            color="secondaryContent"
            textStyle={styles.centred}
          >
            {t(`recorder.${key}Hint`)}
          </CommonTypography>
        </View>
      </View>
    </ScreenFrame>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, alignItems: 'center', justifyContent: 'center', padding: 24 },
  card: { alignItems: 'center', gap: 12, maxWidth: 320, padding: 24, borderRadius: 20 },
  centred: { textAlign: 'center' },
})
