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
  /** The name of the group, for screen readers. */
  label: string
  options: readonly ChipOption<T>[]
  chosen?: T
  onChoose(value: NoInfer<T>): void
  /** One row that scrolls horizontally, instead of wrapping. */
  isScrollable?: boolean
  /** For a choice that is less important than the rest of the screen. */
  isSmall?: boolean
}

/** Space to the left of the chosen chip after scrolling to it: shows part of the previous one. */
const PEEK_WIDTH = 80

/** Chips of which one can be chosen. */
export function ChoiceChips<T extends string | number | boolean>(props: ChoiceChipsProps<T>) {
  const { label, options, chosen, onChoose, isScrollable = false, isSmall = false } = props
  const scrollView = useRef<ScrollView>(null)
  const [initialValue] = useState(chosen)
  const chips = options.map((option) => (
    <Chip
      key={String(option.value)}
      role="radio"
      text={option.text}
      icon={option.icon}
      isSmall={isSmall}
      isChosen={option.value === chosen}
      style={isScrollable && !isSmall && styles.flat}
      onPress={() => onChoose(option.value)}
      // Scroll to the initially chosen chip, which may be off screen.
      onLayout={({ nativeEvent }) => {
        if (option.value !== initialValue) return
        const x = Math.max(0, nativeEvent.layout.x - PEEK_WIDTH)
        scrollView.current?.scrollTo({ x, animated: false })
      }}
    />
  ))
  if (!isScrollable) {
    return (
      <View role="radiogroup" aria-label={label} style={styles.chips}>
        {chips}
      </View>
    )
  }
  return (
    <ScrollView
      ref={scrollView}
      horizontal
      role="radiogroup"
      aria-label={label}
      keyboardShouldPersistTaps="handled"
      showsHorizontalScrollIndicator={false}
      style={styles.band}
      contentContainerStyle={styles.scrollContent}
    >
      {chips}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  // Without this a horizontal `ScrollView` grows to the available height.
  band: { flexGrow: 0 },
  scrollContent: { gap: 8, paddingHorizontal: 16, paddingVertical: 8 },
  flat: { minHeight: 36 },
})
