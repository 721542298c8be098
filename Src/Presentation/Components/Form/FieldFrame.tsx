import { type ReactNode, useEffect, useState } from 'react'
import { Animated, StyleSheet, useWindowDimensions, View } from 'react-native'
import { useDravikTheme } from '@/Presentation/Theme/theme'
import { faceOf } from '@/Presentation/Theme/typography'

export interface FieldFrameProps {
  label: string
  /** The field holds something, or is about to. */
  raised: boolean
  active: boolean
  /** Holds several lines. */
  isTall?: boolean
  children: ReactNode
}

/** Label and value need as much more height as the system makes its texts larger. */
export const useTextScale = () => Math.max(1, useWindowDimensions().fontScale)

/** The outline of a field, with a label that makes room for what the field holds. */
export function FieldFrame({ label, raised, active, isTall, children }: FieldFrameProps) {
  const palette = useDravikTheme()
  const scale = useTextScale()
  const line = `${palette.text5}${palette.dark ? 'CC' : '40'}`
  return (
    <View
      style={[
        styles.frame,
        { height: (isTall ? 124 : 58) * scale },
        { backgroundColor: palette.base_100, borderColor: active ? palette.primary : line },
      ]}
    >
      <Label
        text={label}
        raised={raised}
        scale={scale}
        color={active ? palette.primary : palette.secondaryContent}
      />
      {children}
    </View>
  )
}

interface LabelProps {
  text: string
  raised: boolean
  scale: number
  color: string
}

/** Over the line while the field is empty, small above it once it is raised. */
function Label({ text, raised, scale, color }: LabelProps) {
  const [height] = useState(() => new Animated.Value(raised ? 1 : 0))
  useEffect(() => {
    const toValue = raised ? 1 : 0
    Animated.timing(height, { toValue, duration: 120, useNativeDriver: false }).start()
  }, [raised, height])
  const between = (...outputRange: number[]) =>
    height.interpolate({ inputRange: [0, 1], outputRange })
  const transform = [{ translateY: between(0, -10 * scale) }, { scale: between(1, 0.75) }]
  return (
    <Animated.Text
      aria-hidden
      numberOfLines={1}
      style={[styles.label, { top: 18 * scale, color, transform }]}
    >
      {text}
    </Animated.Text>
  )
}

const styles = StyleSheet.create({
  frame: { flexDirection: 'row', borderWidth: 1, borderRadius: 14, marginBottom: 16 },
  label: {
    position: 'absolute',
    left: 16,
    right: 48,
    ...faceOf('Regular'),
    fontSize: 16,
    lineHeight: 20,
    transformOrigin: 'left top',
    pointerEvents: 'none',
  },
})
