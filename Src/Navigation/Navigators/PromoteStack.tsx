import { PlaceholderScreen } from '../PlaceholderScreen'
import { createStack, withoutHeader } from './stack'

const Stack = createStack()

export function PromoteStack() {
  return (
    <Stack.Navigator screenOptions={withoutHeader}>
      <Stack.Screen name="PromotePostScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="AdManagerScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="AdCampaignDetailsScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="AudienceEditorScreen" getComponent={() => PlaceholderScreen} />
    </Stack.Navigator>
  )
}
