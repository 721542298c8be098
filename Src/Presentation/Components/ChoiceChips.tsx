import { useRef, useState } from 'react'
import { Pressable, ScrollView, StyleSheet, View } from 'react-native'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useToneColour } from './Badge'
import { CommonTypography } from './CommonTypography'
import { Icon, type IconName } from './Icon'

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
      {...option}
      isSmall={isSmall}
      isLow={isBand}
      isChosen={option.value === chosen}
      onPress={() => onChoose(option.value)}
      // The one that it opens with may lie past the edge.
      onPlace={(left) => {
        if (option.value !== first) return
        band.current?.scrollTo({ x: Math.max(0, left - NEIGHBOUR), animated: false })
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

interface ChipProps extends Omit<ChipOption<unknown>, 'value'> {
  isChosen: boolean
  isSmall: boolean
  isLow: boolean
  onPress(): void
  onPlace(left: number): void
}

function Chip({ text, icon, isChosen, isSmall, isLow, onPress, onPlace }: ChipProps) {
  const palette = useDravikTheme()
  const chosenColour = useToneColour('brand')
  const colour = isChosen ? chosenColour : palette.text1
  return (
    <Pressable
      role="radio"
      aria-checked={isChosen}
      accessibilityLabel={text}
      hitSlop={{ top: 6, bottom: 6 }}
      onPress={onPress}
      onLayout={({ nativeEvent }) => onPlace(nativeEvent.layout.x)}
      style={({ pressed }) => [
        styles.chip,
        isLow && styles.low,
        isSmall && styles.small,
        { borderColor: isChosen ? palette.primary : palette.line },
        isChosen && { backgroundColor: `${palette.primary}14` },
        pressed && styles.pressed,
      ]}
    >
      {icon && <Icon name={icon} size={isSmall ? 14 : 18} color={colour} />}
      <CommonTypography
        variant={isSmall ? 'small' : 'semiRegular'}
        fontFamily="Medium"
        textStyle={{ color: colour }}
      >
        {text}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  // Without this a row that moves sideways fills the height of the screen.
  band: { flexGrow: 0 },
  inBand: { gap: 8, paddingHorizontal: 16, paddingVertical: 8 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minWidth: 52,
    minHeight: 40,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: 20,
  },
  low: { minHeight: 36 },
  small: { gap: 4, minHeight: 32, paddingHorizontal: 10, borderRadius: 16 },
  pressed: { opacity: 0.7 },
})
