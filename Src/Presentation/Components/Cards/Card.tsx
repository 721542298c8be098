import type { ReactNode } from 'react'
import { Pressable, type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { surfaceColour } from '@/Presentation/Theme/palettes'
import { useDravikTheme } from '@/Presentation/Theme/theme'

interface CardProps {
  title?: string
  /** Beside the title. */
  end?: ReactNode
  /** Makes the whole card a button. */
  onPress?(): void
  style?: StyleProp<ViewStyle>
  children?: ReactNode
}

/** Groups related content in a box, mostly on a `ScreenFrame` with `background="cards"`. */
export function Card({ title, end, onPress, style, children }: CardProps) {
  const palette = useDravikTheme()
  const cardStyle = [styles.card, { backgroundColor: surfaceColour(palette) }, style]
  const content = (
    <>
      {(title || end) && (
        <View style={styles.head}>
          <CommonTypography role="heading" fontFamily="Bold" textStyle={styles.title}>
            {title}
          </CommonTypography>
          {end}
        </View>
      )}
      {children}
    </>
  )
  if (!onPress) return <View style={cardStyle}>{content}</View>
  return (
    <Pressable
      role="button"
      onPress={onPress}
      style={({ pressed }) => [cardStyle, pressed && styles.pressed]}
    >
      {content}
    </Pressable>
  )
}

/** An explanation in smaller, grey text. */
export function SecondaryText({ children }: { children: ReactNode }) {
  return (
    <CommonTypography variant="semiRegular" color="secondaryContent" textStyle={styles.quiet}>
      {children}
    </CommonTypography>
  )
}

const styles = StyleSheet.create({
  card: { gap: 12, padding: 16, borderRadius: 16 },
  head: { flexDirection: 'row', alignItems: 'center', gap: 12 },
  title: { flex: 1 },
  quiet: { lineHeight: 20 },
  pressed: { opacity: 0.7 },
})
