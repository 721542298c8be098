import { StyleSheet, View } from 'react-native'
import { useDravikTheme } from '@/Presentation/Theme/theme'

export const ONLINE_COLOUR = '#22C55E'

/** The green dot on the picture of somebody who is online. */
export function OnlineDot() {
  const palette = useDravikTheme()
  return <View style={[styles.dot, { borderColor: palette.base_100 }]} />
}

const styles = StyleSheet.create({
  dot: {
    position: 'absolute',
    right: 0,
    bottom: 0,
    width: 14,
    height: 14,
    borderWidth: 2,
    borderRadius: 7,
    backgroundColor: ONLINE_COLOUR,
  },
})
