import { useSyncExternalStore } from 'react'
import { appState, onAppState } from '@/Platform/frame/appState'

/** Whether the app is in front of the phone's screen. */
export const useIsForeground = (): boolean =>
  useSyncExternalStore(onAppState, () => appState() === 'active')
