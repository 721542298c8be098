import { View, type ViewStyle } from 'react-native'
import type { GradientViewProps } from './GradientView.types'

/** Uses plain CSS: expo-linear-gradient would measure each gradient and render it a second time. */
export function GradientView({ colors, horizontal = false, style, children }: GradientViewProps) {
  const background = {
    backgroundImage: `linear-gradient(${horizontal ? 'to right' : 'to bottom'}, ${colors.join(', ')})`,
  } as ViewStyle
  return <View style={[style, background]}>{children}</View>
}
