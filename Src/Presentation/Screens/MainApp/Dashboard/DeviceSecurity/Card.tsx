import type { ReactNode } from 'react'
import { Pressable, StyleSheet, View } from 'react-native'
import { CommonButton, type CommonButtonProps } from '@/Presentation/Components/CommonButton'
import { CommonTypography } from '@/Presentation/Components/CommonTypography'
import { Icon, type IconName } from '@/Presentation/Components/Icon'
import { useAppTheme } from '@/Presentation/Theme/theme'

interface CardProps {
  icon: IconName
  title: string
  highlighted?: boolean
  onPress?: () => void
  children: ReactNode
  buttons: ReactNode
}

export function Card({ icon, title, highlighted, onPress, children, buttons }: CardProps) {
  const { colors } = useAppTheme()
  // A disabled pressable would take its buttons with it.
  const Frame = onPress ? Pressable : View
  return (
    <Frame
      onPress={onPress}
      style={[
        styles.card,
        {
          backgroundColor: colors.base_100,
          borderColor: `${colors.text5}${colors.dark ? '80' : '26'}`,
        },
        highlighted && { backgroundColor: `${colors.primary}14`, borderColor: colors.primary },
      ]}
    >
      <View style={styles.top}>
        <View style={[styles.mark, { backgroundColor: `${colors.primary}1F` }]}>
          <Icon name={icon} size={22} color={colors.primary} />
        </View>
        <View style={styles.texts}>
          <CommonTypography fontFamily="Bold" textStyle={{ color: colors.text1, lineHeight: 22 }}>
            {title}
          </CommonTypography>
          {children}
        </View>
      </View>
      <View style={styles.buttons}>{buttons}</View>
    </Frame>
  )
}

export function Line({ text }: { text: string }) {
  const { colors } = useAppTheme()
  return (
    <CommonTypography
      variant="semiRegular"
      textStyle={{ color: colors.secondaryContent, lineHeight: 20 }}
    >
      {text}
    </CommonTypography>
  )
}

export function CardButton(props: CommonButtonProps) {
  const { colors } = useAppTheme()
  const outlined = props.variant === 'outline'
  return (
    <CommonButton
      {...props}
      labelProps={{ variant: 'semiRegular', fontFamily: 'Medium' }}
      labelStyle={outlined && { color: colors.primary }}
      buttonStyle={[styles.button, props.disabled && styles.disabled]}
    />
  )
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
  button: { flex: 1, height: 44, paddingVertical: 0 },
  disabled: { opacity: 0.6 },
})
