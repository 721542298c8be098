import { useIsFocused } from '@react-navigation/native'
import { useSyncExternalStore } from 'react'
import { appNavigationRef } from '@/Core/Navigation/appNavigationRef'
import { appState, onAppState } from '@/Platform/frame/appState'
import { useAppLocked } from '@/Services/AppLock/appLock'

const onRouteChange = (listener: () => void) => appNavigationRef.addListener('state', listener)

/** Whether the comments of a short video are the screen on top. */
function areCommentsOpen(): boolean {
  if (!appNavigationRef.isReady()) return false
  const route = appNavigationRef.getCurrentRoute()
  return (
    route?.name === 'CommentsScreen' && (route.params as { source?: string })?.source === 'feels'
  )
}

/** Whether videos may play: their screen or its comments are in view, and the app is not locked. */
export function useScreenMayPlay(): boolean {
  const isFocused = useIsFocused()
  const isBeneathComments = useSyncExternalStore(onRouteChange, areCommentsOpen)
  const isActive = useSyncExternalStore(onAppState, () => appState() !== 'background')
  const isLocked = useAppLocked()
  return isActive && !isLocked && (isFocused || isBeneathComments)
}
