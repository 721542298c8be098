import { Pressable, StyleSheet } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon } from '@/Presentation/Components/Icon'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface InterestPillProps {
  name: string
  /** What a press does, where the name does not say it. */
  label?: string
  isChosen: boolean
  disabled?: boolean
  onPress(): void
}

/** One of several things, of which any number can be chosen. */
export function InterestPill({ name, label, isChosen, disabled, onPress }: InterestPillProps) {
  const palette = useDravikTheme()
  const colour = isChosen ? palette.primaryText : palette.text1
  return (
    <Pressable
      role="checkbox"
      aria-checked={isChosen}
      accessibilityLabel={label ?? name}
      disabled={disabled}
      onPress={onPress}
      style={({ pressed }) => [
        styles.pill,
        { borderColor: isChosen ? palette.primary : palette.line },
        isChosen && { backgroundColor: `${palette.primary}14` },
        (pressed || disabled) && styles.faint,
      ]}
    >
      <CommonTypography variant="semiRegular" fontFamily="Medium" textStyle={{ color: colour }}>
        {name}
      </CommonTypography>
      {isChosen && <Icon name="close" size={16} color={colour} />}
    </Pressable>
  )
}

const styles = StyleSheet.create({
  pill: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 6,
    minHeight: 40,
    paddingHorizontal: 14,
    borderWidth: 1,
    borderRadius: 20,
  },
  faint: { opacity: 0.5 },
})
