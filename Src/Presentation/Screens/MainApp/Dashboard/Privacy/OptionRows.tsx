import { StyleSheet, View } from 'react-native'
import { RadioRow } from '@/Presentation/Components/Choices/RadioRow'

interface OptionRowsProps<Value extends string> {
  /** The name of the group for screen readers. */
  label: string
  options: readonly { value: Value; label: string; hint: string }[]
  /** A value that is not among the options selects none. */
  chosen: string
  onChoose(value: NoInfer<Value>): void
}

export function OptionRows<Value extends string>(props: OptionRowsProps<Value>) {
  const { label, options, chosen, onChoose } = props
  return (
    <View role="radiogroup" aria-label={label} style={styles.rows}>
      {options.map((option) => (
        <RadioRow
          key={option.value}
          title={option.label}
          text={option.hint}
          isChosen={option.value === chosen}
          onPress={() => onChoose(option.value)}
        />
      ))}
    </View>
  )
}

const styles = StyleSheet.create({ rows: { gap: 8, padding: 12 } })
