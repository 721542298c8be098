import { type ReactNode, useEffect } from 'react'
import { OverlayRoot } from '../dialogs/Overlay'
import { ToastHost } from '../dialogs/toast'
import { clearOldCopies } from '../files/files'
import { limitVideoCache } from '../players/videoCache'
import { GestureRoot } from '../touch/GestureRoot'
import { KeyboardWatcher } from '../touch/keyboard'
import { hideSplash } from './appState'
import { Hosts } from './Hosts'
import { SafeArea } from './SafeArea'

// After this time the splash screen goes in any case: it must not hide an error at the start.
const MAX_SPLASH_MS = 5000

// Delay before old files are deleted, so that this does not slow down the app's start.
const CLEAN_UP_DELAY_MS = 15_000
const DAY_MS = 24 * 60 * 60 * 1000

/** Wraps the whole app. Renders the providers and hosts that the platform layer needs. */
export function PlatformRoot({ children }: { children: ReactNode }) {
  useEffect(() => {
    void limitVideoCache()
    const splashTimer = setTimeout(hideSplash, MAX_SPLASH_MS)
    const cleanUpTimer = setTimeout(() => clearOldCopies(DAY_MS), CLEAN_UP_DELAY_MS)
    return () => {
      clearTimeout(splashTimer)
      clearTimeout(cleanUpTimer)
    }
  }, [])
  return (
    <GestureRoot>
      <SafeArea>
        <OverlayRoot>{children}</OverlayRoot>
        <Hosts />
        <ToastHost />
      </SafeArea>
      <KeyboardWatcher />
    </GestureRoot>
  )
}
