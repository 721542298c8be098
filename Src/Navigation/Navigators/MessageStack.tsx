import { PlaceholderScreen } from '../PlaceholderScreen'
import { createStack, withoutHeader } from './stack'

const Stack = createStack()

export function MessageStack() {
  return (
    <Stack.Navigator screenOptions={withoutHeader}>
      <Stack.Screen name="MessageScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="MessageRequestsScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="MessageThreadScreen" getComponent={() => PlaceholderScreen} />
    </Stack.Navigator>
  )
}
