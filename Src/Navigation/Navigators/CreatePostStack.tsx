import { CreatePostDetailsScreen } from '@/Presentation/Screens/MainApp/CreatePost/CreatePostDetailsScreen'
import { CreatePostScreen } from '@/Presentation/Screens/MainApp/CreatePost/CreatePostScreen'
import { FlickRecordScreen } from '@/Presentation/Screens/MainApp/Flick/FlickRecordScreen'
import { UploadFlickScreen } from '@/Presentation/Screens/MainApp/Flick/UploadFlickScreen'
import { createStack } from './stack'

const Stack = createStack()

export function CreatePostStack() {
  return (
    <Stack.Navigator>
      <Stack.Screen
        name="CreatePostScreen"
        getComponent={() => CreatePostScreen}
        options={{ presentation: 'modal', animation: 'default' }}
      />
      <Stack.Screen name="CreatePostDetailsScreen" getComponent={() => CreatePostDetailsScreen} />
      <Stack.Screen name="FlickRecordScreen" getComponent={() => FlickRecordScreen} />
      <Stack.Screen name="UploadFlickScreen" getComponent={() => UploadFlickScreen} />
    </Stack.Navigator>
  )
}
