import { Pressable, StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { CommonTypography } from './CommonTypography'
import { Icon } from './Icon'

/** The top of a screen that was opened from another one. */
export function ScreenHeader({ title, onBack }: { title: string; onBack(): void }) {
  const palette = useDravikTheme()
  const { top } = useSafeAreaInsets()
  const { t } = useTranslation()
  return (
    <View
      style={[
        styles.bar,
        {
          paddingTop: top + 2,
          backgroundColor: surfaceColour(palette),
          borderColor: palette.base_300,
        },
      ]}
    >
      <Pressable
        role="button"
        aria-label={t('dialogs.back')}
        onPress={onBack}
        style={({ pressed }) => [styles.side, pressed && styles.pressed]}
      >
        <Icon name="chevron-back" size={26} />
      </Pressable>
      <CommonTypography
        role="heading"
        variant="subHeading3"
        fontFamily="Bold"
        numberOfLines={1}
        textStyle={styles.title}
      >
        {title}
      </CommonTypography>
      <View style={styles.side} />
    </View>
  )
}

const styles = StyleSheet.create({
  bar: {
    flexDirection: 'row',
    alignItems: 'center',
    paddingHorizontal: 4,
    paddingBottom: 2,
    borderBottomWidth: 1,
  },
  side: { alignItems: 'center', justifyContent: 'center', width: 48, height: 48 },
  title: { flex: 1, textAlign: 'center' },
  pressed: { opacity: 0.5 },
})
