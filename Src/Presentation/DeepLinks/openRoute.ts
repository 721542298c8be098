import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import type { DashboardRoute, NestedScreen } from '@/Core/Navigation/routes'
import { openUnlistedChat } from '@/Presentation/Messages/openChat'
import { openScreenForUpload } from '@/Presentation/Uploads/uploadPlace'
import { createVideoKey } from '@/Services/Dodar/videoRouteCache'
import type { DeepLinkRoute } from './DeepLinkRoute'

/**
 * Whether the navigator is ready and a user with a complete profile is signed in. All other users
 * can open only posts and profiles.
 */
export const hasMainApp = (): boolean =>
  appNavigationRef.isReady() &&
  (appNavigationRef.getRootState()?.routeNames.includes('MainApp') ?? false)

const openProfileTab = (params: NestedScreen<DashboardRoute>) =>
  appNavigationRef.navigate('MainApp', { screen: 'DashboardStack', params }, { pop: true })

/** Opens a screen of the profile tab: in that tab or, with `returnsToList`, over the list. */
function openProfileScreen(target: NestedScreen<DashboardRoute>, returnsToList: boolean) {
  if (returnsToList) appNavigationRef.navigate('DashboardOverTabs', target)
  else openProfileTab({ ...target, initial: false, pop: true })
}

const openFeedTab = (
  params: NestedScreen<'FeedScreen' | 'NotificationScreen' | 'StoryViewScreen'>,
) => appNavigationRef.navigate('MainApp', { screen: 'FeedStack', params }, { pop: true })

/**
 * Opens a route from anywhere. Returns false, and does nothing, if a guest has to sign in for it or
 * the navigator is not ready. `returnsToList`: opened from a list, to which "back" returns.
 */
export function openRoute(route: DeepLinkRoute, returnsToList = false): boolean {
  if (!appNavigationRef.isReady()) return false
  const isSignedIn = hasMainApp()
  const { actsAs } = route
  if (route.type === 'profile') {
    appNavigationRef.navigate('PublicProfileScreen', { userId: route.userId, actsAs })
  } else if (route.type === 'page') {
    appNavigationRef.navigate('PublicProfileScreen', { pageId: route.pageId, actsAs })
  } else if (route.type === 'post' && !(isSignedIn && isFeels(route))) {
    const { postId, opensComments, isSideOfPost } = route
    const params = { postId, opensComments, isSideOfPost, actsAs }
    appNavigationRef.navigate('PostDetailsScreen', params)
  } else if (isSignedIn) openInMainApp(route, returnsToList)
  else return false
  return true
}

/** Whether a post is marked as a short video. Signed-in users see it in the video pager. */
export const isFeels = ({ template }: { template?: string }) =>
  template?.trim().toLowerCase() === 'feels'

function openInMainApp(
  route: Exclude<DeepLinkRoute, { type: 'profile' | 'page' }>,
  returnsToList: boolean,
): void {
  const { actsAs } = route
  switch (route.type) {
    case 'post':
      appNavigationRef.navigate(
        'MainApp',
        {
          screen: 'FeelsStack',
          params: { initialPostId: route.postId, initialFeelKey: createVideoKey(route.postId) },
        },
        { pop: true },
      )
      break
    case 'home':
      openFeedTab({ screen: 'FeedScreen', pop: true })
      break
    case 'notifications':
      openFeedTab({ screen: 'NotificationScreen', initial: false, pop: true })
      break
    case 'message':
      appNavigationRef.navigate('MessageStack', { screen: 'MessageScreen', pop: true })
      if (route.writer) void openUnlistedChat(route.writer)
      break
    case 'adCampaign':
      appNavigationRef.navigate(
        'PromoteStack',
        route.campaignId || route.postId
          ? {
              screen: 'AdCampaignDetailsScreen',
              params: { campaignId: route.campaignId, postId: route.postId, actsAs },
            }
          : { screen: 'AdManagerScreen', params: { actsAs } },
      )
      break
    case 'contest':
      appNavigationRef.navigate(
        'MainApp',
        {
          screen: 'ContestStack',
          params: {
            screen: 'ContestDetailsScreen',
            params: { contestId: route.contestId },
            initial: false,
          },
        },
        { pop: true },
      )
      break
    case 'upload':
      openScreenForUpload(route.kind)
      break
    case 'story': {
      const params = { storyId: route.storyId, actsAs }
      openFeedTab({ screen: 'StoryViewScreen', params, initial: false })
      break
    }
    case 'myProfile':
      openProfileTab({ screen: 'ProfileScreen', pop: true })
      break
    case 'wallet':
      openProfileScreen({ screen: 'WalletScreen', params: { actsAs } }, returnsToList)
      break
    case 'verification':
      openProfileScreen({ screen: 'VerifyAccountScreen', params: { actsAs } }, returnsToList)
      break
    case 'deviceSecurity': {
      const { requestToken: focusRequestToken, opensLatest: autoOpenLatestRequestActions } = route
      const params = { focusRequestToken, autoOpenLatestRequestActions }
      openProfileScreen({ screen: 'DeviceSecurityScreen', params }, returnsToList)
    }
  }
}
