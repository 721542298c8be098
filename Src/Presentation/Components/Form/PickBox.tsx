import { Pressable, type StyleProp, StyleSheet, type ViewStyle } from 'react-native'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { FieldBox } from './Field'

interface PickBoxProps {
  /** The field's label, for screen readers. */
  label: string
  /** The chosen value. */
  text?: string
  placeholder: string
  icon?: IconName
  hasError?: boolean
  isOpen?: boolean
  /** Opens the picker. Without it the box is read-only. */
  onPress?(): void
  style?: StyleProp<ViewStyle>
}

/** Looks like a text field, but a press opens a picker. */
export function PickBox(props: PickBoxProps) {
  const { label, text, placeholder, icon, hasError, isOpen, onPress, style } = props
  const palette = useDravikTheme()
  return (
    <Pressable
      role={onPress && 'button'}
      accessibilityLabel={`${label}: ${text || placeholder}`}
      aria-expanded={isOpen}
      disabled={!onPress}
      onPress={onPress}
      style={({ pressed }) => [pressed && styles.pressed, style]}
    >
      <FieldBox isActive={isOpen} hasError={hasError} style={styles.box}>
        <CommonTypography
          numberOfLines={2}
          color={text && onPress ? 'text1' : 'secondaryContent'}
          style={styles.text}
        >
          {text || placeholder}
        </CommonTypography>
        {icon && <Icon name={icon} size={20} color={palette.secondaryContent} />}
      </FieldBox>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  pressed: { opacity: 0.7 },
  box: { gap: 8, paddingHorizontal: 14, paddingVertical: 4 },
  text: { flex: 1 },
})
