import { StyleSheet, View } from 'react-native'
import { ChoiceChips } from '@/Presentation/Components/Choices/ChoiceChips'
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
      <ChoiceChips
        isScrollable
        label={t('feed.choose')}
        options={tabs.map((tab) => ({ value: tab.key, text: tabLabel(tab, language, t) }))}
        chosen={selected}
        onChoose={onSelect}
      />
    </View>
  )
}

const styles = StyleSheet.create({ band: { borderBottomWidth: StyleSheet.hairlineWidth } })
