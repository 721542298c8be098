import { lazyScreen } from './lazyScreen'
import { createStack } from './stack'

const Stack = createStack()

const contestList = lazyScreen(
  () => import('@/Presentation/Screens/MainApp/Contests/ContestListScreen'),
  'ContestListScreen',
)
const contestForm = lazyScreen(
  () => import('@/Presentation/Screens/MainApp/Contests/CreateContestScreen'),
  'CreateContestScreen',
)
const contestDetails = lazyScreen(
  () => import('@/Presentation/Screens/MainApp/Contests/ContestDetailsScreen'),
  'ContestDetailsScreen',
)

export function ContestScreen() {
  return (
    <Stack.Navigator>
      <Stack.Screen name="ContestListScreen" getComponent={contestList} />
      <Stack.Screen name="CreateContestScreen" getComponent={contestForm} />
      <Stack.Screen
        name="ContestDetailsScreen"
        getId={({ params }) => String(params?.contestId)}
        getComponent={contestDetails}
      />
    </Stack.Navigator>
  )
}
