import type { ReactNode } from 'react'
import { Pressable, StyleSheet, TextInput, type TextInputProps, View } from 'react-native'
import { inLatinDigits } from '@/Core/digits'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon, type IconName } from '@/Presentation/Components/Icon'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { customFont } from '@/Presentation/Theme/typography'
import { inDigits } from '@/Presentation/Translations/numbers'
import { useTranslation } from '@/Presentation/Translations/translator'

/** What stands in a field's frame: the same for texts, numbers and dates. */
export function useFieldLook() {
  const palette = useDravikTheme()
  return {
    frame: [styles.frame, { backgroundColor: palette.surface4 }],
    text: { color: palette.primaryContent },
    faint: palette.secondaryContent,
  }
}

export function Field({
  label,
  hint,
  children,
}: {
  label: string
  hint?: string
  children: ReactNode
}) {
  return (
    <View style={styles.field}>
      <CommonTypography variant="semiRegular" fontFamily="Medium">
        {label}
      </CommonTypography>
      {children}
      {hint && (
        <CommonTypography variant="small" color="secondaryContent">
          {hint}
        </CommonTypography>
      )}
    </View>
  )
}

/** What is typed into a field's frame. */
export function FieldInput({ style, ...input }: TextInputProps) {
  const look = useFieldLook()
  return (
    <TextInput
      placeholderTextColor={look.faint}
      {...input}
      style={[styles.input, look.text, style]}
    />
  )
}

/** What the form is for. */
export function FormHeading({ icon, text }: { icon: IconName; text: string }) {
  const palette = useDravikTheme()
  return (
    <View style={styles.heading}>
      <Icon name={icon} size={22} color={palette.primary} />
      <CommonTypography role="heading" fontFamily="Bold">
        {text}
      </CommonTypography>
    </View>
  )
}

interface TextFieldProps extends Omit<TextInputProps, 'style' | 'value'> {
  label: string
  value?: string
}

export function TextField({ label, value = '', ...input }: TextFieldProps) {
  const look = useFieldLook()
  return (
    <Field label={label}>
      <View style={look.frame}>
        <FieldInput
          accessibilityLabel={label}
          value={value}
          {...input}
          style={input.multiline && styles.tall}
        />
      </View>
    </Field>
  )
}

interface ChoicesProps<T> {
  label: string
  options: readonly { value: T; text: string }[]
  chosen?: T
  onChoose(value: T): void
}

export function Choices<T extends string | number | boolean>({
  label,
  options,
  chosen,
  onChoose,
}: ChoicesProps<T>) {
  return (
    <Field label={label}>
      <View role="radiogroup" aria-label={label} style={styles.chips}>
        {options.map(({ value, text }) => (
          <Chip
            key={String(value)}
            text={text}
            isChosen={value === chosen}
            onPress={() => onChoose(value)}
          />
        ))}
      </View>
    </Field>
  )
}

interface ChipProps {
  text: string
  icon?: IconName
  isChosen: boolean
  onPress(): void
}

export function Chip({ text, icon, isChosen, onPress }: ChipProps) {
  const palette = useDravikTheme()
  const colour = isChosen ? palette.on_primary : palette.primaryContent
  return (
    <Pressable
      role="radio"
      aria-checked={isChosen}
      onPress={onPress}
      style={({ pressed }) => [
        styles.chip,
        { backgroundColor: isChosen ? palette.primary : palette.surface4 },
        pressed && styles.pressed,
      ]}
    >
      {icon && <Icon name={icon} size={18} color={colour} />}
      <CommonTypography variant="semiRegular" fontFamily="Medium" textStyle={{ color: colour }}>
        {text}
      </CommonTypography>
    </Pressable>
  )
}

interface NumberFieldProps {
  label: string
  hint?: string
  value?: string
  onChange(value: string): void
}

const wholeOf = (text?: string) => Math.max(1, Math.floor(Number(text)) || 1)

/** A whole number from 1 on. It may be empty while somebody types. */
export function NumberField({ label, hint, value = '1', onChange }: NumberFieldProps) {
  const look = useFieldLook()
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
    <Field label={label} hint={hint}>
      <View style={look.frame}>
        {step('remove', t('createPost.forms.fewer'), -1)}
        <FieldInput
          accessibilityLabel={label}
          keyboardType="number-pad"
          value={inDigits(value, language)}
          onChangeText={type}
          onBlur={() => !value && onChange('1')}
          maxLength={6}
          style={styles.number}
        />
        {step('add', t('createPost.forms.more'), 1)}
      </View>
    </Field>
  )
}

interface PickButtonProps {
  icon: IconName
  label: string
  /** What was picked; the placeholder shows until then. */
  text?: string
  placeholder: string
  onPress(): void
}

export function PickButton({ icon, label, text, placeholder, onPress }: PickButtonProps) {
  const look = useFieldLook()
  return (
    <Pressable
      role="button"
      aria-label={`${label}: ${text ?? placeholder}`}
      onPress={onPress}
      style={({ pressed }) => [look.frame, styles.pick, pressed && styles.pressed]}
    >
      <CommonTypography
        variant="semiRegular"
        numberOfLines={1}
        color={text ? 'primaryContent' : 'secondaryContent'}
        style={styles.pickText}
      >
        {text ?? placeholder}
      </CommonTypography>
      <Icon name={icon} size={20} color={look.faint} />
    </Pressable>
  )
}

const styles = StyleSheet.create({
  heading: { flexDirection: 'row', alignItems: 'center', gap: 8 },
  field: { gap: 8 },
  frame: { flexDirection: 'row', alignItems: 'center', minHeight: 48, borderRadius: 12 },
  input: {
    flex: 1,
    minWidth: 0,
    minHeight: 48,
    paddingHorizontal: 14,
    fontFamily: customFont.PrimaryRegular,
    fontSize: 16,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  tall: { minHeight: 88, paddingVertical: 12, textAlignVertical: 'top' },
  number: { textAlign: 'center', paddingHorizontal: 0 },
  step: { alignItems: 'center', justifyContent: 'center', width: 48, height: 48 },
  chips: { flexDirection: 'row', flexWrap: 'wrap', gap: 8 },
  chip: {
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 6,
    minWidth: 52,
    minHeight: 40,
    paddingHorizontal: 14,
    borderRadius: 20,
  },
  pick: { paddingHorizontal: 14, gap: 8 },
  pickText: { flex: 1 },
  pressed: { opacity: 0.7 },
})
