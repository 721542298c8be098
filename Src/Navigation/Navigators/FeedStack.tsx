import { FeedScreen } from '@/Presentation/Screens/MainApp/Home/Feed/FeedScreen'
import { lazyScreen } from './lazyScreen'
import { MyCartScreen } from './MyCartScreen'
import { createStack } from './stack'

const Stack = createStack()
const storyScreen = lazyScreen(
  () => import('@/Presentation/Screens/MainApp/Home/Story/StoryScreen'),
  'StoryScreen',
)
const notificationScreen = lazyScreen(
  () => import('@/Presentation/Screens/MainApp/Home/Notifications/NotificationScreen'),
  'NotificationScreen',
)
const feedSearchScreen = lazyScreen(
  () => import('@/Presentation/Screens/MainApp/Search/FeedSearchScreen'),
  'FeedSearchScreen',
)
const composer = lazyScreen(() => import('./CreatePostStack'), 'CreatePostStack')

export function FeedStack() {
  return (
    <Stack.Navigator>
      <Stack.Screen name="FeedScreen" getComponent={() => FeedScreen} />
      <Stack.Screen name="FeedSearchScreen" getComponent={feedSearchScreen} />
      <Stack.Screen name="NotificationScreen" getComponent={notificationScreen} />
      <Stack.Screen name="MyCartScreen" getComponent={() => MyCartScreen} />
      <Stack.Screen
        name="CreatePostStack"
        getComponent={composer}
        options={{ presentation: 'modal' }}
      />
      <Stack.Screen
        name="StoryViewScreen"
        getComponent={storyScreen}
        options={{ presentation: 'modal', contentStyle: { backgroundColor: 'black' } }}
      />
    </Stack.Navigator>
  )
}
