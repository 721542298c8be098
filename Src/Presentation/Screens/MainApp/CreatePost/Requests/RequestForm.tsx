import type { ReactNode } from 'react'
import { StyleSheet, View } from 'react-native'
import type { FieldState } from '@/Presentation/Components/Form/Field'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import type { PostCategoryMetadata } from '@/Services/Posts/reading/requestDetails'
import type { RequestField } from './validateCategoryData'

export interface RequestFormProps {
  details: PostCategoryMetadata
  onChange(fields: PostCategoryMetadata): void
  /** The state of a field, such as the message that its value is missing. */
  field(name: RequestField): FieldState
}

interface FrameProps {
  icon: IconName
  title: string
  children: ReactNode
}

/** Renders the fields of a request below a heading. */
export function RequestForm({ icon, title, children }: FrameProps) {
  const palette = useDravikTheme()
  return (
    <View style={styles.form}>
      <View style={styles.heading}>
        <Icon name={icon} size={22} color={palette.primary} />
        <CommonTypography role="heading" fontFamily="Bold">
          {title}
        </CommonTypography>
      </View>
      {children}
    </View>
  )
}

const styles = StyleSheet.create({
  form: { gap: 18, padding: 16 },
  heading: { flexDirection: 'row', alignItems: 'center', gap: 8 },
})
