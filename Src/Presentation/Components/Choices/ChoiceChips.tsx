import { useRef, useState } from 'react'
import { ScrollView, StyleSheet, View } from 'react-native'
import type { IconName } from '@/Presentation/Components/Pictures/Icon'
import { Chip } from './Chip'

export interface ChipOption<T> {
  value: T
  text: string
  icon?: IconName
}

interface ChoiceChipsProps<T> {
  /** What a screen reader calls the whole. */
  label: string
  options: readonly ChipOption<T>[]
  chosen?: T
  onChoose(value: NoInfer<T>): void
  /** One row that moves sideways, instead of as many as it takes. */
  isBand?: boolean
  /** For a choice that stands beside what matters more. */
  isSmall?: boolean
}

/** What stays in view of the chip before. */
const NEIGHBOUR = 80

/** One of a few things. */
export function ChoiceChips<T extends string | number | boolean>(props: ChoiceChipsProps<T>) {
  const { label, options, chosen, onChoose, isBand = false, isSmall = false } = props
  const band = useRef<ScrollView>(null)
  const [first] = useState(chosen)
  const chips = options.map((option) => (
    <Chip
      key={String(option.value)}
      role="radio"
      text={option.text}
      icon={option.icon}
      isSmall={isSmall}
      isChosen={option.value === chosen}
      style={isBand && !isSmall && styles.low}
      onPress={() => onChoose(option.value)}
      // The one that it opens with may lie past the edge.
      onLayout={({ nativeEvent }) => {
        if (option.value !== first) return
        const x = Math.max(0, nativeEvent.layout.x - NEIGHBOUR)
        band.current?.scrollTo({ x, animated: false })
      }}
    />
  ))
  if (!isBand) {
    return (
      <View role="radiogroup" aria-label={label} style={styles.chips}>
        {chips}
      </View>
    )
  }
  return (
    <ScrollView
      ref={band}
      horizontal
      role="radiogroup"
      aria-label={label}
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      style={styles.band}
      contentContainerStyle={styles.inBand}
    >
      {chips}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  // Without this a row that moves sideways fills the height of the screen.
  band: { flexGrow: 0 },
  inBand: { gap: 8, paddingHorizontal: 16, paddingVertical: 8 },
  low: { minHeight: 36 },
})
