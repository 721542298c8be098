import { useEffect, useState } from 'react'
import { Animated, type GestureResponderEvent, Pressable, StyleSheet } from 'react-native'
import { nativeDriver } from '@/Platform/look/nativeDriver'
import { Picture } from '@/Platform/photos/Picture'
import { IC_FLAG_BN, IC_FLAG_EN } from '@/Presentation/Assets/images'
import { CommonTypography } from '@/Presentation/Components/Texts/CommonTypography'
import { useResponsiveSize, useTextScale } from '@/Presentation/Theme/sizes'

/** Width of the longer of the two labels at the normal text size. */
const LABEL_WIDTH = 50
const SPRING = { mass: 1, damping: 15, stiffness: 120 }

interface AnimatedToggleButtonProps {
  /** The app's language is English. */
  active: boolean
  activeColor?: string
  inActiveColor?: string
  toggleHandler(event: GestureResponderEvent): void
}

/** Switches the language. The label names the new language in its own script. */
export function AnimatedToggleButton({
  active,
  activeColor = 'transparent',
  inActiveColor = 'transparent',
  toggleHandler,
}: AnimatedToggleButtonProps) {
  const { Rp } = useResponsiveSize()
  const knob = Rp(60)
  const gap = Rp(20)
  const travel = LABEL_WIDTH * useTextScale()
  const width = travel + knob + 2 * gap

  // The knob and the label swap sides.
  const target = active ? 1 : 0
  const [position] = useState(() => new Animated.Value(target))
  useEffect(() => {
    Animated.spring(position, { toValue: target, ...SPRING, ...nativeDriver }).start()
  }, [position, target])
  const slide = (...outputRange: [number, number]) => ({
    transform: [{ translateX: position.interpolate({ inputRange: [0, 1], outputRange }) }],
  })

  return (
    <Pressable
      role="button"
      onPress={toggleHandler}
      hitSlop={8}
      style={{
        width,
        height: Rp(100),
        borderRadius: Rp(90),
        justifyContent: 'center',
        backgroundColor: active ? activeColor : inActiveColor,
      }}
    >
      <Animated.View style={[styles.label, { width: travel + gap }, slide(knob + gap, 0)]}>
        <CommonTypography variant="semiRegular" fontFamily="Medium" numberOfLines={1} color="text1">
          {active ? 'বাংলা' : 'English'}
        </CommonTypography>
      </Animated.View>
      <Animated.View
        style={[
          styles.knob,
          { left: gap, width: knob, height: knob, borderRadius: knob },
          slide(0, travel),
        ]}
      >
        <Picture
          source={active ? IC_FLAG_BN : IC_FLAG_EN}
          style={{ width: knob, height: knob, borderRadius: knob }}
        />
      </Animated.View>
    </Pressable>
  )
}

const styles = StyleSheet.create({
  label: { position: 'absolute', left: 0, alignItems: 'center' },
  knob: {
    position: 'absolute',
    backgroundColor: 'white',
    boxShadow: '0 2px 2.5px rgba(0, 0, 0, 0.2)',
  },
})
