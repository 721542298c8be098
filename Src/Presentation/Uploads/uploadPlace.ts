import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import type { RouteParams } from '@/Core/Navigation/routes'

const targetScreen = (kind: string): RouteParams['MainApp'] => {
  if (kind === 'feels') return { screen: 'FeelsStack' }
  if (kind === 'story') return { screen: 'DashboardStack', params: { screen: 'ProfileScreen' } }
  const params = { refreshTrigger: Date.now() }
  return { screen: 'FeedStack', params: { screen: 'FeedScreen', params, pop: true } }
}

/** Opens Dodar for Dodar videos, one's own profile for stories, and the feed for other uploads. */
export function openScreenForUpload(kind: string): void {
  if (appNavigationRef.isReady())
    appNavigationRef.navigate('MainApp', targetScreen(kind), { pop: true })
}
