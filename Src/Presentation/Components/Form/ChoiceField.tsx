import { Pressable, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon, type IconName } from '@/Presentation/Components/Icon'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { FieldFrame, useTextScale } from './FieldFrame'

interface ChoiceFieldProps {
  label: string
  /** Takes the place of the label while nothing is chosen. */
  invitation?: string
  value: string
  icon: IconName
  isOpen?: boolean
  /** Without it the field only shows its value. */
  onPress?(): void
}

/** Looks like a field of the form, and is filled by choosing instead of typing. */
export function ChoiceField(props: ChoiceFieldProps) {
  const { label, invitation = label, value, icon, isOpen = false, onPress } = props
  const palette = useDravikTheme()
  const own = {
    paddingTop: 25 * useTextScale(),
    color: onPress ? palette.text1 : palette.secondaryContent,
  }
  const content = (
    <FieldFrame label={value ? label : invitation} raised={Boolean(value)} active={isOpen}>
      <CommonTypography numberOfLines={1} textStyle={[styles.value, own]}>
        {value}
      </CommonTypography>
      <View style={styles.icon}>
        <Icon name={icon} size={20} color={palette.secondaryContent} />
      </View>
    </FieldFrame>
  )
  const name = value ? `${label}: ${value}` : label
  return onPress ? (
    <Pressable
      role="button"
      accessibilityLabel={name}
      aria-expanded={isOpen}
      onPress={onPress}
      style={({ pressed }) => pressed && styles.pressed}
    >
      {content}
    </Pressable>
  ) : (
    <View accessible accessibilityLabel={name}>
      {content}
    </View>
  )
}

const styles = StyleSheet.create({
  pressed: { opacity: 0.7 },
  value: { flex: 1, paddingLeft: 16, lineHeight: 24 },
  icon: { width: 48, alignItems: 'center', justifyContent: 'center' },
})
