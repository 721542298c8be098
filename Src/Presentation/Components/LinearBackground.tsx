/*
 * Fills its parent with a white ground and a blurred pink bar, without props or state.
 */
import { StyleSheet, View } from 'react-native'

/** White with a soft pink light at its right side. */
export function LinearBackground() {
  return (
    <View style={[StyleSheet.absoluteFill, styles.ground]}>
      <View style={styles.light} />
    </View>
  )
}

/**
 * The bar has a fixed place: in a parent 390 wide, 45 of its 50 show and `overflow` clips the
 * rest.
 */
const styles = StyleSheet.create({
  ground: { overflow: 'hidden', backgroundColor: 'white' },
  light: {
    position: 'absolute',
    left: 345,
    top: 150,
    width: 50,
    height: 475,
    borderRadius: 25,
    backgroundColor: 'pink',
    boxShadow: '0 0 50px 25px pink',
  },
})
