import { useSyncExternalStore } from 'react'
import { appState, onAppState } from '@/Platform/frame/appState'
import { useAppLocked } from '@/Services/AppLock/appLock'

/** Whether the person sees the app: it is in front of the phone's screen, and no PIN covers it. */
export function useIsForeground(): boolean {
  const isActive = useSyncExternalStore(onAppState, () => appState() === 'active')
  return !useAppLocked() && isActive
}
