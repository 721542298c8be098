import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { type CategoryTab, tabLabel } from './categoryTabs'

interface CategoryChipsProps {
  tabs: CategoryTab[]
  selected: string
  onSelect(key: string): void
}

export function CategoryChips({ tabs, selected, onSelect }: CategoryChipsProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  return (
    <View
      style={{
        backgroundColor: surfaceColour(palette),
        borderColor: palette.base_300,
        ...styles.band,
      }}
    >
      <ScrollView
        horizontal
        role="radiogroup"
        aria-label={t('feed.choose')}
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.chips}
      >
        {tabs.map((tab) => {
          const isSelected = tab.key === selected
          return (
            <Pressable
              key={tab.key}
              role="radio"
              aria-checked={isSelected}
              onPress={() => onSelect(tab.key)}
              hitSlop={6}
              style={({ pressed }) => [
                styles.chip,
                { backgroundColor: isSelected ? palette.primaryContent : palette.base_300 },
                pressed && styles.pressed,
              ]}
            >
              <CommonTypography
                variant="semiRegular"
                fontFamily={isSelected ? 'Bold' : 'Medium'}
                textStyle={{ color: isSelected ? palette.base_100 : palette.text3 }}
              >
                {tabLabel(tab, language, t)}
              </CommonTypography>
            </Pressable>
          )
        })}
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  band: { borderBottomWidth: StyleSheet.hairlineWidth },
  chips: { gap: 8, paddingHorizontal: 16, paddingVertical: 8 },
  chip: { justifyContent: 'center', height: 34, paddingHorizontal: 16, borderRadius: 17 },
  pressed: { opacity: 0.7 },
})
