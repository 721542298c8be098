import { useRef, useState } from 'react'
import { Pressable, ScrollView, StyleSheet } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'

/** What stays in view of the chip before. */
const NEIGHBOUR = 80

interface ChipsProps<Key extends string> {
  chips: readonly { key: Key; label: string }[]
  selected: Key
  onSelect(key: Key): void
  label: string
}

/** One of a few kinds, in a row that moves sideways. */
export function Chips<Key extends string>({ chips, selected, onSelect, label }: ChipsProps<Key>) {
  const palette = useDravikTheme()
  const band = useRef<ScrollView>(null)
  const [first] = useState(selected)
  return (
    <ScrollView
      ref={band}
      horizontal
      role="tablist"
      aria-label={label}
      showsHorizontalScrollIndicator={false}
      style={[styles.band, { backgroundColor: surfaceColour(palette) }]}
      contentContainerStyle={styles.chips}
    >
      {chips.map((chip) => {
        const isSelected = chip.key === selected
        return (
          <Pressable
            key={chip.key}
            role="tab"
            aria-selected={isSelected}
            onPress={() => onSelect(chip.key)}
            // The one that it opens with may lie past the edge.
            onLayout={({ nativeEvent: { layout } }) => {
              if (chip.key !== first) return
              band.current?.scrollTo({ x: Math.max(0, layout.x - NEIGHBOUR), animated: false })
            }}
            hitSlop={6}
            style={({ pressed }) => [
              styles.chip,
              { backgroundColor: isSelected ? palette.primary : palette.base_400 },
              pressed && styles.pressed,
            ]}
          >
            <CommonTypography
              variant="semiRegular"
              fontFamily="Medium"
              color={isSelected ? 'on_primary' : 'primaryContent'}
            >
              {chip.label}
            </CommonTypography>
          </Pressable>
        )
      })}
    </ScrollView>
  )
}

const styles = StyleSheet.create({
  // Without this a row that moves sideways fills the height of the screen.
  band: { flexGrow: 0 },
  chips: { gap: 8, paddingHorizontal: 16, paddingVertical: 10 },
  chip: { justifyContent: 'center', height: 34, paddingHorizontal: 16, borderRadius: 17 },
  pressed: { opacity: 0.7 },
})
