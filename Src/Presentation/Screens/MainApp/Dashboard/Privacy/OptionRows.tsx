import { Pressable, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon } from '@/Presentation/Components/Icon'
import { useDravikTheme } from '@/Presentation/Theme/theme'

export interface Option<Value extends string> {
  value: Value
  label: string
  hint: string
}

interface OptionRowsProps<Value extends string> {
  /** What a screen reader calls the whole. */
  label: string
  options: readonly Option<Value>[]
  /** Perhaps none of them. */
  chosen: string
  onChoose(value: NoInfer<Value>): void
}

/** One of a few things that need a word of explanation. */
export function OptionRows<Value extends string>(props: OptionRowsProps<Value>) {
  const { label, options, chosen, onChoose } = props
  const palette = useDravikTheme()
  return (
    <View role="radiogroup" aria-label={label} style={styles.rows}>
      {options.map((option) => {
        const isChosen = option.value === chosen
        return (
          <Pressable
            key={option.value}
            role="radio"
            aria-checked={isChosen}
            accessibilityLabel={option.label}
            onPress={() => onChoose(option.value)}
            style={({ pressed }) => [
              styles.row,
              { borderColor: isChosen ? palette.primary : palette.line },
              pressed && styles.pressed,
            ]}
          >
            <View style={styles.texts}>
              <CommonTypography fontFamily="Medium">{option.label}</CommonTypography>
              <CommonTypography variant="semiRegular" color="secondaryContent">
                {option.hint}
              </CommonTypography>
            </View>
            <Icon
              name={isChosen ? 'radio-button-on' : 'radio-button-off'}
              size={22}
              color={isChosen ? palette.primary : palette.secondaryContent}
            />
          </Pressable>
        )
      })}
    </View>
  )
}

const styles = StyleSheet.create({
  rows: { gap: 8, padding: 12 },
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 56,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: 14,
  },
  texts: { flex: 1, gap: 2 },
  pressed: { opacity: 0.7 },
})
