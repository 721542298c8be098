import { PlaceholderScreen } from '../PlaceholderScreen'
import { createStack, withoutHeader } from './stack'

const Stack = createStack()

export function ContestScreen() {
  return (
    <Stack.Navigator screenOptions={withoutHeader}>
      <Stack.Screen name="ContestListScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="CreateContestScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="ContestDetailsScreen" getComponent={() => PlaceholderScreen} />
    </Stack.Navigator>
  )
}
