import { CreatePostDetailsScreen } from '@/Presentation/Screens/MainApp/CreatePost/CreatePostDetailsScreen'
import { CreatePostScreen } from '@/Presentation/Screens/MainApp/CreatePost/CreatePostScreen'
import { PlaceholderScreen } from '../PlaceholderScreen'
import { createStack, withoutHeader } from './stack'

const Stack = createStack()

export function CreatePostStack() {
  return (
    <Stack.Navigator screenOptions={withoutHeader}>
      <Stack.Screen
        name="CreatePostScreen"
        getComponent={() => CreatePostScreen}
        options={{ presentation: 'modal', animation: 'default' }}
      />
      <Stack.Screen name="CreatePostDetailsScreen" getComponent={() => CreatePostDetailsScreen} />
      <Stack.Screen name="FlickRecordScreen" getComponent={() => PlaceholderScreen} />
      <Stack.Screen name="UploadFlickScreen" getComponent={() => PlaceholderScreen} />
    </Stack.Navigator>
  )
}
