import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import {
  CommonButton,
  type CommonButtonProps,
} from '@/Presentation/Components/Buttons/CommonButton'
import { Icon, type IconName } from '@/Presentation/Components/Pictures/Icon'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface CardProps {
  icon: IconName
  title: string
  highlighted?: boolean
  onPress?: () => void
  children: ReactNode
  buttons: ReactNode
}

export function Card({ icon, title, highlighted, onPress, children, buttons }: CardProps) {
  const palette = useDravikTheme()
  // Not a disabled `Pressable`: it would disable the buttons in the card too.
  const Frame = onPress ? Pressable : View
  return (
    <Frame
      onPress={onPress}
      style={[
        styles.card,
        {
          backgroundColor: palette.base_100,
          borderColor: `${palette.text5}${palette.dark ? '80' : '26'}`,
        },
        highlighted && { backgroundColor: `${palette.primary}14`, borderColor: palette.primary },
      ]}
    >
      <View style={styles.top}>
        <View style={[styles.mark, { backgroundColor: `${palette.primary}1F` }]}>
          <Icon name={icon} size={22} color={palette.primary} />
        </View>
        <View style={styles.texts}>
          <CommonTypography fontFamily="Bold" color="text1" textStyle={{ lineHeight: 22 }}>
            {title}
          </CommonTypography>
          {children}
        </View>
      </View>
      <View style={styles.buttons}>{buttons}</View>
    </Frame>
  )
}

export function TextLine({ text }: { text: string }) {
  return (
    <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={{ lineHeight: 20 }}>
      {text}
    </CommonTypography>
  )
}

export function CardButton(props: CommonButtonProps) {
  return <CommonButton {...props} isSmall buttonStyle={styles.button} />
}

const styles = StyleSheet.create({
  card: { padding: 16, borderRadius: 16, borderWidth: 1, marginHorizontal: 16, marginBottom: 12 },
  top: { flexDirection: 'row', gap: 12 },
  mark: {
    width: 44,
    height: 44,
    borderRadius: 22,
    alignItems: 'center',
    justifyContent: 'center',
  },
  texts: { flex: 1, gap: 2 },
  buttons: { flexDirection: 'row', gap: 12, marginTop: 14 },
  button: { flex: 1 },
})
