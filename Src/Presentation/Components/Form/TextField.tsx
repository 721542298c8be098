import { type ReactNode, type Ref, useState } from 'react'
import { Pressable, StyleSheet, type TextInput, type TextInputProps } from 'react-native'
import { Icon } from '@/Presentation/Components/Pictures/Icon'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { Field, FieldBox, type FieldProps } from './Field'
import { FieldInput } from './FieldInput'

export interface TextFieldProps
  extends FieldProps,
    Omit<TextInputProps, 'style' | 'secureTextEntry'> {
  /** A password: hidden until the user presses the eye. */
  secret?: boolean
  /** Shown inside the box, before the text. */
  before?: ReactNode
  ref?: Ref<TextInput>
}

export function TextField(props: TextFieldProps) {
  const { label, hint, required, error, scrollTrigger, secret = false, before, ...input } = props
  const { onFocus, onBlur } = input
  const [isFocused, setFocused] = useState(false)
  const [isHidden, setHidden] = useState(secret)
  // These attributes exist only on the web.
  const webProps: object = { 'aria-required': required, 'aria-invalid': Boolean(error) }
  return (
    <Field
      label={label}
      hint={hint}
      required={required}
      error={error}
      scrollTrigger={scrollTrigger}
    >
      <FieldBox isActive={isFocused} hasError={Boolean(error)}>
        {before}
        <FieldInput
          accessibilityLabel={label}
          autoCapitalize="none"
          autoCorrect={false}
          {...webProps}
          {...input}
          secureTextEntry={isHidden}
          onFocus={(event) => {
            setFocused(true)
            onFocus?.(event)
          }}
          onBlur={(event) => {
            setFocused(false)
            onBlur?.(event)
          }}
        />
        {secret && <Eye isHidden={isHidden} onPress={() => setHidden(!isHidden)} />}
      </FieldBox>
    </Field>
  )
}

function Eye({ isHidden, onPress }: { isHidden: boolean; onPress(): void }) {
  const palette = useDravikTheme()
  const { t } = useTranslation('authOnboardingStack')
  return (
    <Pressable
      role="button"
      accessibilityLabel={t(isHidden ? 'signIn.showPassword' : 'signIn.hidePassword')}
      hitSlop={8}
      onPress={onPress}
      style={styles.eye}
    >
      <Icon
        name={isHidden ? 'eye-off-outline' : 'eye-outline'}
        size={22}
        color={palette.secondaryContent}
      />
    </Pressable>
  )
}

const styles = StyleSheet.create({
  eye: { width: 48, height: 48, alignItems: 'center', justifyContent: 'center' },
})
