import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import type { RouteParams } from '@/Core/Navigation/routes'

const placeOf = (kind: string): RouteParams['MainApp'] => {
  if (kind === 'feels') return { screen: 'FeelsStack' }
  if (kind === 'story') return { screen: 'DashboardStack', params: { screen: 'ProfileScreen' } }
  const params = { refreshTrigger: Date.now() }
  return { screen: 'FeedStack', params: { screen: 'FeedScreen', params, pop: true } }
}

/** Opens the place where an upload of this kind shows up. */
export function openUploadPlace(kind: string): void {
  if (appNavigationRef.isReady()) appNavigationRef.navigate('MainApp', placeOf(kind), { pop: true })
}
