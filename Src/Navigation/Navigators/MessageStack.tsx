import { MessageScreen } from '@/Presentation/Screens/MainApp/Messages/Inbox/MessageScreen'
import { MessageRequestsScreen } from '@/Presentation/Screens/MainApp/Messages/Requests/MessageRequestsScreen'
import { MessageThreadScreen } from '@/Presentation/Screens/MainApp/Messages/Thread/MessageThreadScreen'
import { createStack } from './stack'

const Stack = createStack()

export function MessageStack() {
  return (
    <Stack.Navigator>
      <Stack.Screen name="MessageScreen" getComponent={() => MessageScreen} />
      <Stack.Screen name="MessageRequestsScreen" getComponent={() => MessageRequestsScreen} />
      <Stack.Screen name="MessageThreadScreen" getComponent={() => MessageThreadScreen} />
    </Stack.Navigator>
  )
}
