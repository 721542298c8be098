import type { RouteName } from '@/Core/Navigation/routes'
import { useSessionNumber } from '@/Core/Session/sessionNumber'
import { useTypedSelector } from '@/Core/Store/store'
import { CommentsScreen } from '@/Presentation/Screens/MainApp/Comments/CommentsScreen'
import { ConnectionsListScreen } from '@/Presentation/Screens/MainApp/Connections/ConnectionsListScreen'
import { PostAnalyticsScreen } from '@/Presentation/Screens/MainApp/PostAnalytics/PostAnalyticsScreen'
import { PostDetailsScreen } from '@/Presentation/Screens/MainApp/PostDetails/PostDetailsScreen'
import { PublicProfileScreen } from '@/Presentation/Screens/MainApp/PublicProfile/PublicProfileScreen'
import { ReactionListScreen } from '@/Presentation/Screens/MainApp/Reactions/ReactionListScreen'
import { SharePostScreen } from '@/Presentation/Screens/MainApp/SharePost/SharePostScreen'
import { SoundDetailsScreen } from '@/Presentation/Screens/MainApp/SoundDetails/SoundDetailsScreen'
import { GalleryPage } from './GalleryPage'
import { AuthenticationStack } from './Navigators/AuthenticationStack'
import { MainApp } from './Navigators/MainApp'
import { MessageStack } from './Navigators/MessageStack'
import { PromoteStack } from './Navigators/PromoteStack'
import { createStack, withoutHeader } from './Navigators/stack'
import { PlaceholderScreen } from './PlaceholderScreen'

const Stack = createStack()

/** Every shared part in its states, at an address of its own in the browser build. */
const isGallery = process.env.EXPO_OS === 'web' && location.pathname === '/gallery'

const placeholder = (name: RouteName) => (
  <Stack.Screen key={name} name={name} getComponent={() => PlaceholderScreen} />
)

/** Opens on its first screen, as does each new session. */
export function RootStack() {
  const session = useSessionNumber()
  const isLogin = useTypedSelector((state) => state.user.isLogin)
  const isProfileComplete = useTypedSelector((state) => state.user.isProfileComplete === true)
  return (
    <Stack.Navigator screenOptions={withoutHeader}>
      {isGallery && <Stack.Screen name="GalleryScreen" component={GalleryPage} />}
      {/* Signing in or out discards every open screen: a screen with another key is another one. */}
      <Stack.Group navigationKey={`${session} ${isLogin}`}>
        {isLogin && isProfileComplete ? (
          <>
            <Stack.Screen name="MainApp" getComponent={() => MainApp} />
            <Stack.Screen name="MessageStack" getComponent={() => MessageStack} />
            <Stack.Screen name="PostAnalyticsScreen" getComponent={() => PostAnalyticsScreen} />
            <Stack.Screen name="PromoteStack" getComponent={() => PromoteStack} />
            {placeholder('CreatorDashboardScreen')}
            {placeholder('ContentEarningsScreen')}
            {placeholder('WalletScreen')}
            {placeholder('WebViewScreen')}
            <Stack.Screen
              name="CreateStoryStack"
              getComponent={() => PlaceholderScreen}
              options={{ presentation: 'modal' }}
            />
          </>
        ) : (
          <Stack.Screen name="AuthStacks" getComponent={() => AuthenticationStack} />
        )}
        <Stack.Screen
          name="PublicProfileScreen"
          // One person opens over another, instead of taking their place.
          getId={({ params }) => `${params?.pageId ?? ''} ${params?.userId ?? ''}`}
          getComponent={() => PublicProfileScreen}
        />
        <Stack.Screen name="ReactionListScreen" getComponent={() => ReactionListScreen} />
        <Stack.Screen
          name="CommentsScreen"
          getComponent={() => CommentsScreen}
          options={{
            presentation: 'transparentModal',
            contentStyle: { backgroundColor: 'transparent' },
          }}
        />
        <Stack.Screen
          name="SharePostScreen"
          getComponent={() => SharePostScreen}
          options={{ presentation: 'modal' }}
        />
        <Stack.Screen name="MusicDetailsScreen" getComponent={() => SoundDetailsScreen} />
        <Stack.Screen
          name="ConnectionsListScreen"
          getId={({ params }) => String(params?.userId)}
          getComponent={() => ConnectionsListScreen}
        />
        <Stack.Screen
          name="PostDetailsScreen"
          // A shared post opens over the post that shares it, instead of taking its place.
          getId={({ params }) => String(params?.postId)}
          getComponent={() => PostDetailsScreen}
        />
        {placeholder('BloodRequestDetailsScreen')}
        {placeholder('BloodRequestRespondScreen')}
        {placeholder('ProductRequestDetailsScreen')}
        {placeholder('ProductRequestRespondScreen')}
        {placeholder('RequestDonorListScreen')}
        {placeholder('RequestDonorDetailsScreen')}
      </Stack.Group>
    </Stack.Navigator>
  )
}
