import type { ReactNode } from 'react'
import { StyleSheet, View, type ViewProps } from 'react-native'
import { useScrollIntoView } from '@/Platform/touch/scrollToChild'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { useDravikTheme } from '@/Presentation/Theme/theme'

/** What a form passes to each of its fields. */
export interface FieldState {
  /** What is wrong or missing. */
  error?: string
  /** Increased each time the form should scroll to this field. */
  scrollTrigger?: number
}

export interface FieldProps extends FieldState {
  label: string
  /** Help text below the field; an error replaces it. */
  hint?: string
  /** Marks the field with a star. */
  required?: boolean
}

/** The label of a form field, its input, and a hint or error below. */
export function Field(props: FieldProps & { children: ReactNode }) {
  const { label, hint, required = false, error, scrollTrigger, children } = props
  return (
    <View ref={useScrollIntoView(scrollTrigger)} style={styles.field}>
      {/* Hidden from screen readers: the input has the same label. */}
      <CommonTypography aria-hidden variant="semiRegular" fontFamily="Medium" color="text1">
        {label}
        {required && <CommonTypography color="errorText"> *</CommonTypography>}
      </CommonTypography>
      {children}
      {error ? (
        <SpokenText isUrgent variant="small" color="errorText">
          {error}
        </SpokenText>
      ) : (
        hint && (
          <CommonTypography variant="small" color="secondaryContent">
            {hint}
          </CommonTypography>
        )
      )}
    </View>
  )
}

interface FieldBoxProps extends ViewProps {
  isActive?: boolean
  hasError?: boolean
}

/** The box around an input. */
export function FieldBox({ isActive = false, hasError = false, style, ...rest }: FieldBoxProps) {
  const palette = useDravikTheme()
  const borderColor = hasError ? palette.errorText : isActive ? palette.primary : palette.line
  return (
    <View
      {...rest}
      style={[styles.box, { borderColor, backgroundColor: palette.base_100 }, style]}
    />
  )
}

const styles = StyleSheet.create({
  field: { gap: 6 },
  box: {
    flexDirection: 'row',
    alignItems: 'center',
    minHeight: 50,
    borderWidth: 1,
    borderRadius: 12,
  },
})
