import { createNavigatorFactory, useTheme } from '@react-navigation/native'
import type {
  createNativeStackNavigator,
  NativeStackNavigatorProps,
} from '@react-navigation/native-stack'
import { StyleSheet, View } from 'react-native'
import { useStack } from './useStack'

/** Replaces the package's own view, which measures the page for headers: this app has none. */
function Stack(props: NativeStackNavigatorProps) {
  const { state, descriptors, render } = useStack(props)
  const { colors } = useTheme()
  const optionsAt = (index: number) => descriptors[state.routes[index]?.key ?? '']?.options
  const isTransparent = (index: number) => optionsAt(index)?.presentation === 'transparentModal'
  let lowestVisible = state.index
  while (lowestVisible > 0 && isTransparent(lowestVisible)) lowestVisible -= 1
  return render(
    <View style={styles.all}>
      {state.routes.map(({ key }, index) => (
        <View
          key={key}
          aria-hidden={index !== state.index}
          style={[
            StyleSheet.absoluteFill,
            { backgroundColor: isTransparent(index) ? 'transparent' : colors.background },
            optionsAt(index)?.contentStyle,
            (index < lowestVisible || index > state.index) && styles.covered,
          ]}
        >
          {descriptors[key]?.render()}
        </View>
      ))}
    </View>,
  )
}

export const createStackNavigator = createNavigatorFactory(
  Stack,
) as typeof createNativeStackNavigator

const styles = StyleSheet.create({ all: { flex: 1 }, covered: { display: 'none' } })
