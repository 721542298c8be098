import { Pressable, StyleSheet, View } from 'react-native'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { joinTexts } from '@/Presentation/Components/Texts/joinTexts'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface RadioRowProps {
  icon?: IconName
  title: string
  text: string
  isChosen: boolean
  /** Smaller texts, for screens with much other content. */
  isSmall?: boolean
  onPress(): void
}

/** A radio button with a title and an explanation. */
export function RadioRow({ icon, title, text, isChosen, isSmall, onPress }: RadioRowProps) {
  const palette = useDravikTheme()
  const tint = isChosen ? palette.primary : palette.secondaryContent
  return (
    <Pressable
      role="radio"
      aria-checked={isChosen}
      accessibilityLabel={joinTexts(title, text)}
      onPress={onPress}
      style={({ pressed }) => [
        styles.row,
        { borderColor: isChosen ? palette.primary : palette.line },
        pressed && styles.pressed,
      ]}
    >
      {icon && <Icon name={icon} size={22} color={tint} />}
      <View style={styles.texts}>
        <CommonTypography
          variant={isSmall ? 'semiRegular' : 'regular'}
          fontFamily={isSmall ? 'Bold' : 'Medium'}
        >
          {title}
        </CommonTypography>
        <CommonTypography
          variant={isSmall ? 'small' : 'semiRegular'}
          color="secondaryContent"
          textStyle={isSmall && styles.smallText}
        >
          {text}
        </CommonTypography>
      </View>
      <Icon name={isChosen ? 'radio-button-on' : 'radio-button-off'} size={22} color={tint} />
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
  smallText: { lineHeight: 17 },
  pressed: { opacity: 0.7 },
})
