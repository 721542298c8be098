/*
 * Lets a person pick a background for a text from a fixed list, in a row that can be folded away
 * with the button at its start. The chosen colours belong to the caller and pass through to the
 * inner row, which reports a new pair or undefined. The one piece of state here is whether the row
 * is open, so folding it does not change the choice.
 */
import { useState } from 'react'
import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import type { BackgroundPostData } from '@/Services/Posts/reading/records'

/** Not from the theme: posts store these colours, and look the same in light and dark mode. */
const COLOURS: BackgroundPostData[] = [
  { backgroundColor: 'blue', textColor: 'white' },
  { backgroundColor: 'red', textColor: 'white' },
  { backgroundColor: 'black', textColor: 'white' },
  { backgroundColor: 'green', textColor: 'white' },
  { backgroundColor: 'teal', textColor: 'white' },
  { backgroundColor: 'hotpink', textColor: 'black' },
]

/**
 * Undefined means no background in both directions: as the current value when nothing is chosen,
 * and as the argument that clears a choice.
 */
interface PostBackgroundProps {
  currentBackgroundColor?: BackgroundPostData
  setCurrentBackgroundColor(colours?: BackgroundPostData): void
}

/** The background colours for a text. Pressing the chosen one removes it. */
export function PostBackground({
  currentBackgroundColor,
  setCurrentBackgroundColor,
}: PostBackgroundProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation()
  // The row starts open each time this component is mounted. The tool bar unmounts it while the
  // draft has photos, so a row that was folded is open again after the last photo is removed.
  const [isOpen, setOpen] = useState(true)
  return (
    <View style={styles.bar}>
      <Pressable
        role="button"
        aria-label={t('createPost.colours.choose')}
        aria-expanded={isOpen}
        onPress={() => setOpen(!isOpen)}
        style={[styles.colour, styles.centred, { backgroundColor: palette.primary }]}
      >
        <CommonTypography fontFamily="Bold" color="on_primary">
          {t('createPost.colours.letters')}
        </CommonTypography>
      </Pressable>
      {isOpen && (
        <Colours
          currentBackgroundColor={currentBackgroundColor}
          setCurrentBackgroundColor={setCurrentBackgroundColor}
        />
      )}
    </View>
  )
}

/**
 * Draws one radio button for each pair of colours. They are announced by number, as the list has
 * no translated colour names.
 */
function Colours({ currentBackgroundColor, setCurrentBackgroundColor }: PostBackgroundProps) {
  const palette = useDravikTheme()
  const { t, language } = useTranslation()
  // With 'handled', a press on a colour takes effect right away while the keyboard is up. By
  // default the first press in a scroll view would just close the keyboard.
  return (
    <ScrollView
      horizontal
      role="radiogroup"
      aria-label={t('createPost.colours.choose')}
      showsHorizontalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
      contentContainerStyle={styles.row}
    >
      {COLOURS.map((colours, index) => {
        const { backgroundColor } = colours
        // Compares the colour name, not the object, so a pair that was saved and read back still
        // matches its entry in the list. With 'red' stored, just the second button is checked;
        // with nothing stored, none is. The names also serve as keys, so each may occur once in
        // the list.
        const isChosen = backgroundColor === currentBackgroundColor?.backgroundColor
        return (
          <Pressable
            key={backgroundColor}
            role="radio"
            aria-checked={isChosen}
            aria-label={t('createPost.colours.colour', {
              number: formatDigits(index + 1, language),
            })}
            onPress={() => setCurrentBackgroundColor(isChosen ? undefined : colours)}
            style={[styles.colour, { backgroundColor }, isChosen && styles.chosen]}
          />
        )
      })}
      <View style={[styles.colour, styles.centred, { backgroundColor: palette.surface4 }]}>
        <Icon name="chevron-forward" size={18} color={palette.secondaryContent} />
      </View>
    </ScrollView>
  )
}

/**
 * Later styles win, so the order in the style arrays matters. `centred` has to follow `colour` to
 * remove its border, and `chosen` has to follow it to replace the faint border with a thick pink
 * one and round the square of 40 into a circle with a radius of 20.
 */
const styles = StyleSheet.create({
  bar: { flexDirection: 'row', alignItems: 'center', paddingLeft: 16, paddingVertical: 8 },
  row: { gap: 10, paddingHorizontal: 10 },
  colour: { width: 40, height: 40, borderWidth: 2, borderColor: '#FFFFFF66', borderRadius: 12 },
  centred: { alignItems: 'center', justifyContent: 'center', borderWidth: 0 },
  chosen: { borderWidth: 4, borderColor: '#FF4E8C', borderRadius: 20 },
})
