import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { GrowingInput } from '@/Platform/touch/GrowingInput'
import { fontStyle } from '@/Presentation/Theme/typography'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { type StoryColour, storyColours, storyTextSize } from '@/Services/Stories/storyColours'

interface StoryTextProps {
  text: string
  colour: StoryColour
  onText(text: string): void
  onColour(colour: StoryColour): void
}

/** The text field of a story, which looks like the finished story. */
export function StoryText({ text, colour, onText, onColour }: StoryTextProps) {
  const { t } = useTranslation()
  const fontSize = storyTextSize(text)
  return (
    <View style={[styles.page, { backgroundColor: colour.background }]}>
      <View style={styles.centre}>
        <GrowingInput
          aria-label={t('stories.write')}
          placeholder={t('stories.write')}
          placeholderTextColor={colour.text === 'white' ? '#FFFFFFB0' : '#00000090'}
          selectionColor={colour.text}
          value={text}
          onChangeText={onText}
          style={[styles.input, { color: colour.text, fontSize, lineHeight: fontSize * 1.4 }]}
        />
      </View>
      <Colours chosen={colour} onChoose={onColour} />
    </View>
  )
}

interface ColoursProps {
  chosen: StoryColour
  onChoose(colour: StoryColour): void
}

function Colours({ chosen, onChoose }: ColoursProps) {
  const { t, language } = useTranslation()
  return (
    <ScrollView
      horizontal
      role="radiogroup"
      aria-label={t('stories.colours')}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      style={styles.colours}
      contentContainerStyle={styles.row}
    >
      {storyColours.map((colour, i) => (
        <Pressable
          key={colour.background}
          role="radio"
          aria-checked={colour === chosen}
          aria-label={t('stories.colour', { number: formatDigits(i + 1, language) })}
          hitSlop={4}
          onPress={() => onChoose(colour)}
          style={[
            styles.colour,
            { backgroundColor: colour.background },
            colour === chosen && styles.chosen,
          ]}
        />
      ))}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  page: { flex: 1, overflow: 'hidden' },
  centre: { flex: 1, justifyContent: 'center', paddingTop: 64 },
  input: {
    flexShrink: 1,
    minHeight: 120,
    maxHeight: 420,
    paddingHorizontal: 32,
    ...fontStyle('Bold'),
    textAlign: 'center',
    textAlignVertical: 'center',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  colours: { flexGrow: 0, backgroundColor: 'rgba(0, 0, 0, 0.18)' },
  row: { gap: 10, paddingHorizontal: 16, paddingVertical: 12 },
  colour: {
    width: 36,
    height: 36,
    borderWidth: 1,
    borderColor: 'rgba(255, 255, 255, 0.5)',
    borderRadius: 18,
  },
  chosen: { borderWidth: 3, borderColor: 'white' },
})
