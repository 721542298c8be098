import type { StyleProp, ViewStyle } from 'react-native'

/** An empty view that slowly fades in and out, as long as it is there. */
export interface PulseProps {
  style?: StyleProp<ViewStyle>
}
