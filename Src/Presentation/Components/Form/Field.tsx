import type { ReactNode } from 'react'
import { StyleSheet, View, type ViewProps } from 'react-native'
import { useScrollIntoView } from '@/Platform/touch/reveal'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { SpokenText } from '@/Presentation/Components/Texts/SpokenText'
import { useDravikTheme } from '@/Presentation/Theme/theme'

/** What a form tells each of its fields. */
export interface FieldState {
  /** What is wrong or missing. */
  error?: string
  /** Grows each time that the field should come into view. */
  attention?: number
}

export interface FieldProps extends FieldState {
  label: string
  /** A quiet line below, until something is wrong. */
  hint?: string
  /** Marks the field with a star. */
  required?: boolean
}

/** A labelled part of a form, whatever it is filled in with. */
export function Field(props: FieldProps & { children: ReactNode }) {
  const { label, hint, required = false, error, attention, children } = props
  return (
    <View ref={useScrollIntoView(attention)} style={styles.field}>
      {/* What is filled in bears the label as its name. */}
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

/** The outline around what is typed or chosen. */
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
