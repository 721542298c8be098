import { Pressable, StyleSheet } from 'react-native'
import { inLatinDigits } from '@/Core/digits'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { Field, FieldBox, type FieldProps } from './Field'
import { FieldInput } from './FieldInput'

interface NumberFieldProps extends FieldProps {
  value?: string
  onChange(value: string): void
}

const wholeOf = (text?: string) => Math.max(1, Math.floor(Number(text)) || 1)

/** A field for a whole number, at least 1. It may be empty while the user types. */
export function NumberField({ value = '1', onChange, ...field }: NumberFieldProps) {
  const { label, error } = field
  const { t, language } = useTranslation()
  const type = (text: string) => {
    const digits = inLatinDigits(text).replace(/\D/g, '')
    onChange(digits && String(wholeOf(digits)))
  }
  const step = (icon: IconName, name: string, by: number) => (
    <Pressable
      role="button"
      aria-label={`${label}: ${name}`}
      onPress={() => onChange(String(Math.max(1, wholeOf(value) + by)))}
      style={({ pressed }) => [styles.step, pressed && styles.pressed]}
    >
      <Icon name={icon} size={20} />
    </Pressable>
  )
  return (
    <Field {...field}>
      <FieldBox hasError={Boolean(error)}>
        {step('remove', t('shared.fewer'), -1)}
        <FieldInput
          accessibilityLabel={label}
          keyboardType="number-pad"
          value={inDigits(value, language)}
          onChangeText={type}
          onBlur={() => !value && onChange('1')}
          maxLength={6}
          style={styles.number}
        />
        {step('add', t('shared.more'), 1)}
      </FieldBox>
    </Field>
  )
}

const styles = StyleSheet.create({
  number: { textAlign: 'center', paddingHorizontal: 0 },
  step: { alignItems: 'center', justifyContent: 'center', width: 48, height: 48 },
  pressed: { opacity: 0.7 },
})
