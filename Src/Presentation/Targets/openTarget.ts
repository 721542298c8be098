/*
 * Sends a target to the screen that shows it. People and pages open directly, and so do posts,
 * except short videos for somebody signed in; everything else needs `MainApp` among the root's
 * routes and is ignored without it. The check for that route therefore stands between the two
 * groups.
 */
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import type { DashboardRoute, Nested } from '@/Core/Navigation/routes'
import { openUploadPlace } from '@/Presentation/Uploads/uploadPlace'
import type { Target } from './target'

/** Whether somebody is signed in with a complete profile; a guest has only posts, people and pages. */
export const hasMainApp = (): boolean =>
  appNavigationRef.isReady() &&
  (appNavigationRef.getRootState()?.routeNames.includes('MainApp') ?? false)

/**
 * `pop` goes back to a `MainApp` already in the stack, closing what lies above it, instead of
 * adding another.
 */
const openOwn = (params: Nested<DashboardRoute>) =>
  appNavigationRef.navigate('MainApp', { screen: 'DashboardStack', params }, { pop: true })

const openFeedTab = (params: Nested<'FeedScreen' | 'NotificationScreen'>) =>
  appNavigationRef.navigate('MainApp', { screen: 'FeedStack', params }, { pop: true })

/** Opens a place, from anywhere. One that is not there for a guest leaves everything as it is. */
export function openTarget(target: Target): void {
  if (!appNavigationRef.isReady()) return
  switch (target.type) {
    case 'person':
      return void appNavigationRef.navigate('PublicProfileScreen', { userId: target.userId })
    case 'page':
      return void appNavigationRef.navigate('PublicProfileScreen', { pageId: target.pageId })
  }
  const isSignedIn = hasMainApp()
  // With the template " Feels ", a post goes on to the pager if somebody is signed in; a guest, or
  // a post with another template or none, gets the details screen.
  if (target.type === 'post' && !(isSignedIn && isFeels(target))) {
    return void appNavigationRef.navigate('PostDetailsScreen', { postId: target.postId })
  }
  if (isSignedIn) openInMainApp(target)
}

/** A short video, which plays in its pager. */
export const isFeels = ({ template }: { template?: string }) =>
  template?.trim().toLowerCase() === 'feels'

function openInMainApp(target: Exclude<Target, { type: 'person' | 'page' }>): void {
  switch (target.type) {
    case 'post':
      appNavigationRef.navigate(
        'MainApp',
        { screen: 'FeelsStack', params: { initialPostId: target.postId } },
        { pop: true },
      )
      break
    case 'home':
      openFeedTab({ screen: 'FeedScreen', pop: true })
      break
    case 'notifications':
      // `initial: false` keeps the stack's first screen beneath this one, so that "back" leads
      // there even if the stack had not been opened yet.
      openFeedTab({ screen: 'NotificationScreen', initial: false, pop: true })
      break
    case 'messages':
      appNavigationRef.navigate('MessageStack', { screen: 'MessageScreen', pop: true })
      break
    case 'campaigns':
      appNavigationRef.navigate('PromoteStack', { screen: 'AdManagerScreen' })
      break
    case 'contest':
      appNavigationRef.navigate(
        'MainApp',
        {
          screen: 'ContestStack',
          params: {
            screen: 'ContestDetailsScreen',
            params: { contestId: target.contestId },
            initial: false,
          },
        },
        { pop: true },
      )
      break
    case 'upload':
      openUploadPlace(target.kind)
      break
    case 'story':
      appNavigationRef.navigate('MainApp', {
        screen: 'FeedStack',
        params: {
          screen: 'StoryViewScreen',
          params: { storyId: target.storyId },
          initial: false,
        },
      })
      break
    case 'own':
      // The profile is opened without `initial: false`, unlike the other screens of this tab.
      if (target.screen === 'ProfileScreen') openOwn({ screen: 'ProfileScreen', pop: true })
      else openOwn({ screen: target.screen, initial: false })
      break
    case 'devices': {
      // The screen knows these two values by other names; both stay undefined if the target lacks
      // them.
      const { requestToken: focusRequestToken, opensLatest: autoOpenLatestRequestActions } = target
      const params = { focusRequestToken, autoOpenLatestRequestActions }
      openOwn({ screen: 'DeviceSecurityScreen', params, initial: false, pop: true })
    }
  }
}
