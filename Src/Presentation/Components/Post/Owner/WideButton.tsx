import { Pressable, StyleSheet } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon, type IconName } from '@/Presentation/Components/Icon'

interface WideButtonProps {
  label: string
  icon?: IconName
  colour: string
  textColour: string
  onPress(): void
}

/** The buttons that stand in a row of their own under a post. */
export function WideButton({ label, icon, colour, textColour, onPress }: WideButtonProps) {
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [
        styles.button,
        { backgroundColor: colour },
        pressed && styles.pressed,
      ]}
    >
      {icon && <Icon name={icon} size={18} color={textColour} />}
      <CommonTypography variant="semiRegular" fontFamily="Bold" textStyle={{ color: textColour }}>
        {label}
      </CommonTypography>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  button: {
    flex: 1,
    flexDirection: 'row',
    alignItems: 'center',
    justifyContent: 'center',
    gap: 8,
    minHeight: 44,
    borderRadius: 12,
  },
  pressed: { opacity: 0.8 },
})
