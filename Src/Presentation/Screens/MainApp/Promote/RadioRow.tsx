import { Pressable, StyleSheet, View } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon, type IconName } from '@/Presentation/Components/Icon'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface RadioRowProps {
  icon?: IconName
  title: string
  text: string
  isChosen: boolean
  onPress(): void
}

/** One of several ways to go, with a line that explains it. */
export function RadioRow({ icon, title, text, isChosen, onPress }: RadioRowProps) {
  const palette = useDravikTheme()
  const tint = isChosen ? palette.primary : palette.secondaryContent
  return (
    <Pressable
      role="radio"
      aria-checked={isChosen}
      accessibilityLabel={title}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        { borderColor: isChosen ? palette.primary : palette.base_300 },
        isChosen && { backgroundColor: `${palette.primary}14` },
        pressed && styles.pressed,
      ]}
    >
      {icon && <Icon name={icon} size={22} color={tint} />}
      <View style={styles.texts}>
        <CommonTypography variant="semiRegular" fontFamily="Bold">
          {title}
        </CommonTypography>
        <CommonTypography variant="small" color="secondaryContent" textStyle={styles.text}>
          {text}
        </CommonTypography>
      </View>
      <Icon name={isChosen ? 'radio-button-on' : 'radio-button-off'} size={20} color={tint} />
    </Pressable>
  )
}

const styles = StyleSheet.create({
  row: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 12,
    minHeight: 56,
    paddingHorizontal: 14,
    paddingVertical: 10,
    borderWidth: 1,
    borderRadius: 14,
  },
  texts: { flex: 1, gap: 2 },
  text: { lineHeight: 17 },
  pressed: { opacity: 0.7 },
})
