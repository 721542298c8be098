import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import type { DashboardRoute, Nested } from '@/Core/Navigation/routes'
import { openChatMissingInInbox } from '@/Presentation/Messages/openChat'
import { openUploadPlace } from '@/Presentation/Uploads/uploadPlace'
import { nameOpening } from '@/Services/Dodar/knownVideos'
import type { DeepLinkRoute } from './DeepLinkRoute'

/**
 * Whether the navigator is ready and a user with a complete profile is signed in. All other users
 * can open only posts and profiles.
 */
export const hasMainApp = (): boolean =>
  appNavigationRef.isReady() &&
  (appNavigationRef.getRootState()?.routeNames.includes('MainApp') ?? false)

const openOwn = (params: Nested<DashboardRoute>) =>
  appNavigationRef.navigate('MainApp', { screen: 'DashboardStack', params }, { pop: true })

/** Opens a screen of the profile tab: in that tab or, with `isOverList`, over the current list. */
function openOneOfOwn(place: Nested<DashboardRoute>, isOverList: boolean) {
  if (isOverList) appNavigationRef.navigate('DashboardOverTabs', place)
  else openOwn({ ...place, initial: false, pop: true })
}

const openFeedTab = (params: Nested<'FeedScreen' | 'NotificationScreen' | 'StoryViewScreen'>) =>
  appNavigationRef.navigate('MainApp', { screen: 'FeedStack', params }, { pop: true })

/**
 * Opens a route from anywhere. Returns false, and does nothing, if a guest has to sign in for it or
 * the navigator is not ready. `isOverList`: opened from a list, to which "back" returns.
 */
export function openRoute(route: DeepLinkRoute, isOverList = false): boolean {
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
  } else if (isSignedIn) openInMainApp(route, isOverList)
  else return false
  return true
}

/** Whether a post is marked as a short video. Signed-in users see it in the video pager. */
export const isFeels = ({ template }: { template?: string }) =>
  template?.trim().toLowerCase() === 'feels'

function openInMainApp(
  route: Exclude<DeepLinkRoute, { type: 'profile' | 'page' }>,
  isOverList: boolean,
): void {
  const { actsAs } = route
  switch (route.type) {
    case 'post':
      appNavigationRef.navigate(
        'MainApp',
        {
          screen: 'FeelsStack',
          params: { initialPostId: route.postId, initialFeelKey: nameOpening(route.postId) },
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
      if (route.writer) void openChatMissingInInbox(route.writer)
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
      openUploadPlace(route.kind)
      break
    case 'story': {
      const params = { storyId: route.storyId, actsAs }
      openFeedTab({ screen: 'StoryViewScreen', params, initial: false })
      break
    }
    case 'myProfile':
      openOwn({ screen: 'ProfileScreen', pop: true })
      break
    case 'wallet':
      openOneOfOwn({ screen: 'WalletScreen', params: { actsAs } }, isOverList)
      break
    case 'verification':
      openOneOfOwn({ screen: 'VerifyAccountScreen', params: { actsAs } }, isOverList)
      break
    case 'deviceSecurity': {
      const { requestToken: focusRequestToken, opensLatest: autoOpenLatestRequestActions } = route
      const params = { focusRequestToken, autoOpenLatestRequestActions }
      openOneOfOwn({ screen: 'DeviceSecurityScreen', params }, isOverList)
    }
  }
}
