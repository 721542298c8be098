import { FeedScreen } from '@/Presentation/Screens/MainApp/Home/Feed/FeedScreen'
import { NotificationScreen } from '@/Presentation/Screens/MainApp/Home/Notifications/NotificationScreen'
import { StoryViewScreen } from '@/Presentation/Screens/MainApp/Home/Story/StoryViewScreen'
import { FeedSearchScreen } from '@/Presentation/Screens/MainApp/Search/FeedSearchScreen'
import { CreatePostStack } from './CreatePostStack'
import { MyCartScreen } from './MyCartScreen'
import { createStack, withoutHeader } from './stack'

const Stack = createStack()

export function FeedStack() {
  return (
    <Stack.Navigator screenOptions={withoutHeader}>
      <Stack.Screen name="FeedScreen" getComponent={() => FeedScreen} />
      <Stack.Screen name="FeedSearchScreen" getComponent={() => FeedSearchScreen} />
      <Stack.Screen name="NotificationScreen" getComponent={() => NotificationScreen} />
      <Stack.Screen name="MyCartScreen" getComponent={() => MyCartScreen} />
      <Stack.Screen
        name="CreatePostStack"
        getComponent={() => CreatePostStack}
        options={{ presentation: 'modal' }}
      />
      <Stack.Screen
        name="StoryViewScreen"
        getComponent={() => StoryViewScreen}
        options={{ presentation: 'modal', contentStyle: { backgroundColor: 'black' } }}
      />
    </Stack.Navigator>
  )
}
