import { Pressable, StyleSheet } from 'react-native'
import { toLatinDigits } from '@/Core/digits'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { formatDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'
import { Field, FieldBox, type FieldProps } from './Field'
import { FieldInput } from './FieldInput'

interface NumberFieldProps extends FieldProps {
  value?: string
  onChange(value: string): void
}

const toPositiveInteger = (text?: string) => Math.max(1, Math.floor(Number(text)) || 1)

/** A field for a whole number, at least 1. It may be empty while the user types. */
export function NumberField({ value = '1', onChange, ...field }: NumberFieldProps) {
  const { label, error } = field
  const { t, language } = useTranslation()
  const onType = (text: string) => {
    const digits = toLatinDigits(text).replace(/\D/g, '')
    onChange(digits && String(toPositiveInteger(digits)))
  }
  const renderStepButton = (icon: IconName, name: string, delta: number) => (
    <Pressable
      role="button"
      aria-label={`${label}: ${name}`}
      onPress={() => onChange(String(Math.max(1, toPositiveInteger(value) + delta)))}
      style={({ pressed }) => [styles.step, pressed && styles.pressed]}
    >
      <Icon name={icon} size={20} />
    </Pressable>
  )
  return (
    <Field {...field}>
      <FieldBox hasError={Boolean(error)}>
        {renderStepButton('remove', t('shared.fewer'), -1)}
        <FieldInput
          accessibilityLabel={label}
          keyboardType="number-pad"
          value={formatDigits(value, language)}
          onChangeText={onType}
          onBlur={() => !value && onChange('1')}
          maxLength={6}
          style={styles.number}
        />
        {renderStepButton('add', t('shared.more'), 1)}
      </FieldBox>
    </Field>
  )
}

const styles = StyleSheet.create({
  number: { textAlign: 'center', paddingHorizontal: 0 },
  step: { alignItems: 'center', justifyContent: 'center', width: 48, height: 48 },
  pressed: { opacity: 0.7 },
})
