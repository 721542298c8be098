import { PlaceholderScreen } from '../PlaceholderScreen'
import { createStack, withoutHeader } from './stack'

const Stack = createStack()

export function AddPostStack() {
  return (
    <Stack.Navigator screenOptions={withoutHeader}>
      <Stack.Screen name="AddPostScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="PreparingFeelsScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="PreviewFeelsScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="CaptionFeelsScreen" getComponent={() => PlaceholderScreen} />
    </Stack.Navigator>
  )
}
