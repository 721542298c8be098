import { AdCampaignDetailsScreen } from '@/Presentation/Screens/MainApp/AdManager/AdCampaignDetailsScreen'
import { AdManagerScreen } from '@/Presentation/Screens/MainApp/AdManager/AdManagerScreen'
import { AudienceEditorScreen } from '@/Presentation/Screens/MainApp/Promote/Audience/AudienceEditorScreen'
import { PromotePostScreen } from '@/Presentation/Screens/MainApp/Promote/PromotePostScreen'
import { createStack } from './stack'

const Stack = createStack()

export function PromoteStack() {
  return (
    <Stack.Navigator>
      <Stack.Screen name="PromotePostScreen" getComponent={() => PromotePostScreen} />
      <Stack.Screen name="AdManagerScreen" getComponent={() => AdManagerScreen} />
      <Stack.Screen name="AdCampaignDetailsScreen" getComponent={() => AdCampaignDetailsScreen} />
      <Stack.Screen name="AudienceEditorScreen" getComponent={() => AudienceEditorScreen} />
    </Stack.Navigator>
  )
}
