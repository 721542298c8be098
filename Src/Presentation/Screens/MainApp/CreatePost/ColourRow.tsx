import { Pressable, ScrollView, StyleSheet } from 'react-native'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { BackgroundPostData } from '@/Services/Posts/records'

/** By name, as they are stored in the post. */
const COLOURS: BackgroundPostData[] = [
  { backgroundColor: 'blue', textColor: 'white' },
  { backgroundColor: 'red', textColor: 'white' },
  { backgroundColor: 'black', textColor: 'white' },
  { backgroundColor: 'green', textColor: 'white' },
  { backgroundColor: 'teal', textColor: 'white' },
  { backgroundColor: 'hotpink', textColor: 'black' },
]

interface ColourRowProps {
  chosen?: BackgroundPostData
  onChoose(colours?: BackgroundPostData): void
}

/** Grounds for a short text. A press on the chosen one takes it away again. */
export function ColourRow({ chosen, onChoose }: ColourRowProps) {
  const { t, language } = useTranslation()
  return (
    <ScrollView
      horizontal
      role="radiogroup"
      aria-label={t('createPost.colours.choose')}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.bar}
      contentContainerStyle={styles.row}
    >
      {COLOURS.map((colours, index) => {
        const { backgroundColor } = colours
        const isChosen = backgroundColor === chosen?.backgroundColor
        return (
          <Pressable
            key={backgroundColor}
            role="radio"
            aria-checked={isChosen}
            aria-label={t('createPost.colours.colour', { number: inDigits(index + 1, language) })}
            onPress={() => onChoose(isChosen ? undefined : colours)}
            style={[styles.colour, { backgroundColor }, isChosen && styles.chosen]}
          />
        )
      })}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  bar: { flexGrow: 0 },
  row: { gap: 10, paddingHorizontal: 16, paddingVertical: 8 },
  colour: { width: 40, height: 40, borderWidth: 2, borderColor: '#FFFFFF66', borderRadius: 12 },
  chosen: { borderWidth: 4, borderColor: '#FF4E8C', borderRadius: 20 },
})
