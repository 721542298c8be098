import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import { useSafeAreaInsets } from 'react-native-safe-area-context'
import { RoundButton } from '@/Presentation/Components/Buttons/RoundButton'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'

export interface ScreenHeaderProps {
  title: string
  /** Smaller, grey text under the title. */
  subtitle?: string
  onBack(): void
  /** Buttons opposite the back button. */
  end?: ReactNode
}

/** The header of a screen, with a back button and a title. */
export function ScreenHeader({ title, subtitle, onBack, end }: ScreenHeaderProps) {
  const palette = useDravikTheme()
  const { top } = useSafeAreaInsets()
  const { t } = useTranslation()
  const colours = { backgroundColor: surfaceColour(palette), borderColor: palette.base_300 }
  return (
    <View style={[styles.bar, { paddingTop: top + 2 }, colours]}>
      <RoundButton icon="chevron-back" label={t('dialogs.back')} size={48} onPress={onBack} />
      <View style={styles.titles}>
        <CommonTypography
          role="heading"
          variant="subHeading3"
          fontFamily="Bold"
          numberOfLines={2}
          textStyle={styles.centred}
        >
          {title}
        </CommonTypography>
        {subtitle && (
          <CommonTypography
            variant="small"
            color="secondaryContent"
            numberOfLines={2}
            textStyle={styles.centred}
          >
            {subtitle}
          </CommonTypography>
        )}
      </View>
      {end ?? <View style={styles.counterweight} />}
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
  titles: { flex: 1, paddingVertical: 6 },
  centred: { textAlign: 'center' },
  counterweight: { width: 48 },
})
