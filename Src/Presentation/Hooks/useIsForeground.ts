import { useSyncExternalStore } from 'react'
import { appState, onAppState } from '@/Platform/frame/appState'
import { useAppLocked } from '@/Services/AppLock/appLock'

/** Whether the user sees the app: it is in the foreground, and not covered by the app lock. */
export function useIsForeground(): boolean {
  const isActive = useSyncExternalStore(onAppState, () => appState() === 'active')
  return !useAppLocked() && isActive
}
