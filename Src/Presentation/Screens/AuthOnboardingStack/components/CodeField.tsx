import { type Ref, useState } from 'react'
import { StyleSheet, TextInput, type TextInputProps, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { useTranslation } from '@/Presentation/Translations/translator'
import { CODE_LENGTH, readCode } from './readCode'

interface CodeFieldProps extends Pick<TextInputProps, 'onSubmitEditing' | 'returnKeyType'> {
  code: string
  onChangeCode: (code: string) => void
  ref?: Ref<TextInput>
}

const boxIndexes = Array.from({ length: CODE_LENGTH }, (_, i) => i)

/**
 * Shows a box for each digit, but has a single input: so pasting, code suggestions and the
 * backspace key work as usual.
 */
export function CodeField({ code, onChangeCode, ref, ...rest }: CodeFieldProps) {
  const palette = useDravikTheme()
  const { t } = useTranslation('authOnboardingStack')
  const [focused, setFocused] = useState(false)
  const nextIndex = Math.min(code.length, CODE_LENGTH - 1)
  return (
    <View style={styles.row}>
      {boxIndexes.map((i) => {
        const isNext = focused && i === nextIndex
        return (
          <View
            key={i}
            aria-hidden
            style={[
              styles.box,
              {
                backgroundColor: palette.base_100,
                borderColor: isNext ? palette.primary : palette.line,
              },
              isNext && styles.next,
            ]}
          >
            <CommonTypography variant="subHeading3" fontFamily="SemiBold" color="text1">
              {code[i]}
            </CommonTypography>
          </View>
        )
      })}
      <TextInput
        ref={ref}
        autoFocus
        accessibilityLabel={t('screens.SubmitOtpScreen.content.code')}
        value={code}
        onChangeText={(text) => onChangeCode(readCode(text, code))}
        keyboardType="number-pad"
        autoComplete="one-time-code"
        cursorColor="transparent"
        selectionColor="transparent"
        onFocus={() => setFocused(true)}
        onBlur={() => setFocused(false)}
        style={styles.input}
        {...rest}
      />
    </View>
  )
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', gap: 8 },
  box: {
    flex: 1,
    height: 58,
    alignItems: 'center',
    justifyContent: 'center',
    borderWidth: 1,
    borderRadius: 14,
  },
  next: { borderWidth: 2 },
  // The invisible text is tiny, so that a press always puts the cursor at its end.
  input: {
    ...StyleSheet.absoluteFill,
    padding: 0,
    fontSize: 1,
    color: 'transparent',
    outlineStyle: 'solid',
    outlineWidth: 0,
  },
})
