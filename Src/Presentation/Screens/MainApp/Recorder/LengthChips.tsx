import { Pressable, ScrollView, StyleSheet } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { LENGTHS } from './recorderSettings'

/** Chooses how long a recording may last. */
export function LengthChips({ chosen, onChoose }: { chosen: number; onChoose(sec: number): void }) {
  const { t, language } = useTranslation()
  return (
    <ScrollView
      horizontal
      role="radiogroup"
      aria-label={t('recorder.length')}
      showsHorizontalScrollIndicator={false}
      contentContainerStyle={styles.row}
      style={styles.frame}
    >
      {LENGTHS.map((sec) => {
        const text =
          sec < 120
            ? t('recorder.seconds', { count: formatDigits(sec, language) })
            : t('recorder.minutes', { count: formatDigits(sec / 60, language) })
        const isChosen = sec === chosen
        return (
          <Pressable
            key={sec}
            role="radio"
            aria-checked={isChosen}
            hitSlop={6}
            onPress={() => onChoose(sec)}
            style={[styles.chip, isChosen && styles.chosen]}
          >
            <CommonTypography
              variant="small"
              fontFamily="Medium"
              textStyle={{ color: isChosen ? '#0F172A' : '#FFFFFF' }}
            >
              {text}
            </CommonTypography>
          </Pressable>
        )
      })}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  frame: { flexGrow: 0, alignSelf: 'center', maxWidth: '100%' },
  row: { gap: 8, paddingHorizontal: 12 },
  chip: {
    minWidth: 44,
    alignItems: 'center',
    paddingHorizontal: 12,
    paddingVertical: 7,
    borderRadius: 16,
    backgroundColor: 'rgba(0, 0, 0, 0.4)',
  },
  chosen: { backgroundColor: '#FFFFFF' },
})
