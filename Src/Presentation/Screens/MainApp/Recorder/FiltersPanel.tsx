import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { FEELS_FILTER_PRESETS, type FilterKey } from '@/Services/Dodar/look'

interface FiltersPanelProps {
  chosen: FilterKey
  onChoose(key: FilterKey): void
}

export function FiltersPanel({ chosen, onChoose }: FiltersPanelProps) {
  const { t } = useTranslation()
  return (
    <View testID="filters-panel" style={styles.panel}>
      <CommonTypography fontFamily="Bold" textStyle={styles.white}>
        {t('recorder.filters')}
      </CommonTypography>
      <CommonTypography variant="small" textStyle={styles.hint}>
        {t('recorder.filtersHint')}
      </CommonTypography>
      <ScrollView
        horizontal
        role="radiogroup"
        aria-label={t('recorder.filters')}
        showsHorizontalScrollIndicator={false}
        contentContainerStyle={styles.cards}
      >
        {FEELS_FILTER_PRESETS.map(({ key, tint, accent }) => {
          const isChosen = key === chosen
          const isPlain = key === 'original'
          const name = t(`recorder.filterNames.${key}`)
          return (
            <Pressable
              key={key}
              role="radio"
              accessibilityLabel={name}
              aria-checked={isChosen}
              onPress={() => onChoose(key)}
              style={styles.card}
            >
              <View
                style={[
                  styles.swatch,
                  { backgroundColor: isPlain ? 'rgba(255, 255, 255, 0.25)' : tint },
                  isChosen && styles.chosen,
                ]}
              >
                <View
                  style={[
                    styles.accent,
                    { backgroundColor: accent, opacity: isPlain ? 0.35 : 0.8 },
                  ]}
                />
              </View>
              <CommonTypography
                variant="small"
                fontFamily={isChosen ? 'Bold' : 'Regular'}
                textStyle={isChosen ? styles.white : styles.hint}
              >
                {name}
              </CommonTypography>
            </Pressable>
          )
        })}
      </ScrollView>
    </View>
  )
}

const styles = StyleSheet.create({
  panel: {
    gap: 4,
    marginHorizontal: 12,
    paddingVertical: 14,
    borderRadius: 20,
    paddingHorizontal: 14,
    backgroundColor: 'rgba(0, 0, 0, 0.9)',
  },
  white: { color: '#FFFFFF' },
  hint: { color: 'rgba(255, 255, 255, 0.7)' },
  cards: { gap: 12, paddingTop: 10 },
  card: { alignItems: 'center', gap: 6 },
  swatch: {
    width: 56,
    height: 56,
    borderRadius: 16,
    borderWidth: 2,
    borderColor: 'rgba(255, 255, 255, 0.2)',
    overflow: 'hidden',
    justifyContent: 'flex-end',
  },
  chosen: { borderColor: '#FFFFFF' },
  accent: { height: '48%' },
})
