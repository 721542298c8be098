import { AddPostScreen } from '@/Presentation/Screens/MainApp/Recorder/AddPostScreen'
import { CaptionFeelsScreen } from '@/Presentation/Screens/MainApp/Recorder/CaptionFeelsScreen'
import { PreparingFeelsScreen } from '@/Presentation/Screens/MainApp/Recorder/PreparingFeelsScreen'
import { PreviewFeelsScreen } from '@/Presentation/Screens/MainApp/Recorder/PreviewFeelsScreen'
import { createStack } from './stack'

const Stack = createStack()

export function AddPostStack() {
  return (
    <Stack.Navigator>
      <Stack.Screen name="AddPostScreen" getComponent={() => AddPostScreen} />
      <Stack.Screen name="PreparingFeelsScreen" getComponent={() => PreparingFeelsScreen} />
      <Stack.Screen name="PreviewFeelsScreen" getComponent={() => PreviewFeelsScreen} />
      <Stack.Screen name="CaptionFeelsScreen" getComponent={() => CaptionFeelsScreen} />
    </Stack.Navigator>
  )
}
