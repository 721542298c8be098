import { CreateStoryScreen } from '@/Presentation/Screens/MainApp/CreateStory/CreateStoryScreen'
import { FlickRecordScreen } from '@/Presentation/Screens/MainApp/Flick/FlickRecordScreen'
import { UploadFlickForStoryScreen } from '@/Presentation/Screens/MainApp/Flick/UploadFlickForStoryScreen'
import { createStack } from './stack'

const Stack = createStack()

export function CreateStoryStack() {
  return (
    <Stack.Navigator>
      <Stack.Screen
        name="CreateStoryScreen"
        getComponent={() => CreateStoryScreen}
        options={{ presentation: 'modal' }}
      />
      <Stack.Screen name="FlickRecordScreen" getComponent={() => FlickRecordScreen} />
      <Stack.Screen
        name="UploadFlickForStoryScreen"
        getComponent={() => UploadFlickForStoryScreen}
      />
    </Stack.Navigator>
  )
}
