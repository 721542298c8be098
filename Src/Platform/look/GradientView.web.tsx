import { View, type ViewStyle } from 'react-native'
import type { GradientViewProps } from './GradientView.types'

/** The package would measure each one, and draw it again with its size. */
export function GradientView({ colors, across = false, style, children }: GradientViewProps) {
  const ground = {
    backgroundImage: `linear-gradient(${across ? 'to right' : 'to bottom'}, ${colors.join(', ')})`,
  } as ViewStyle
  return <View style={[style, ground]}>{children}</View>
}
