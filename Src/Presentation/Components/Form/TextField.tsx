import { type Ref, useState } from 'react'
import { Pressable, StyleSheet, TextInput, type TextInputProps } from 'react-native'
import { Icon } from '@/Presentation/Components/Icon'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { customFont } from '@/Presentation/Theme/typography'
import { useTranslation } from '@/Presentation/Translations/translator'
import { FieldFrame, useTextScale } from './FieldFrame'

export interface TextFieldProps extends Omit<TextInputProps, 'style' | 'secureTextEntry'> {
  label: string
  /** A password: hidden until the person asks to see it. */
  secret?: boolean
  ref?: Ref<TextInput>
}

/** An outlined field whose label makes room for what is typed. */
export function TextField({
  label,
  secret = false,
  placeholder,
  onFocus,
  onBlur,
  ref,
  ...rest
}: TextFieldProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation('authOnboardingStack')
  const paddingTop = 22 * useTextScale()
  const [focused, setFocused] = useState(false)
  const [hidden, setHidden] = useState(secret)
  const raised = focused || Boolean(rest.value)
  return (
    <FieldFrame label={label} raised={raised} active={focused} isTall={rest.multiline}>
      <TextInput
        ref={ref}
        accessibilityLabel={label}
        autoCapitalize="none"
        autoCorrect={false}
        placeholder={raised ? placeholder : undefined}
        placeholderTextColor={palette.secondaryContent}
        selectionColor={palette.primary}
        {...rest}
        secureTextEntry={hidden}
        onFocus={(event) => {
          setFocused(true)
          onFocus?.(event)
        }}
        onBlur={(event) => {
          setFocused(false)
          onBlur?.(event)
        }}
        style={[styles.input, { paddingTop, color: palette.text1 }, rest.multiline && styles.lines]}
      />
      {secret && (
        <Pressable
          role="button"
          accessibilityLabel={t(hidden ? 'signIn.showPassword' : 'signIn.hidePassword')}
          hitSlop={8}
          onPress={() => setHidden(!hidden)}
          style={styles.eye}
        >
          <Icon
            name={hidden ? 'eye-off-outline' : 'eye-outline'}
            size={22}
            color={palette.secondaryContent}
          />
        </Pressable>
      )}
    </FieldFrame>
  )
}

const styles = StyleSheet.create({
  input: {
    flex: 1,
    paddingHorizontal: 16,
    paddingBottom: 6,
    fontFamily: customFont.PrimaryRegular,
    fontSize: 16,
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
  lines: { textAlignVertical: 'top', paddingTop: 28, lineHeight: 22 },
  eye: { width: 48, alignItems: 'center', justifyContent: 'center' },
})
