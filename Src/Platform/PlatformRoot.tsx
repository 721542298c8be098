import { type ReactNode, useEffect } from 'react'
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context'
import { hideSplash } from './appState'
import { GestureRoot } from './GestureRoot'
import { Hosts } from './Hosts'
import { KeyboardRoot } from './keyboard'
import { OverlayRoot } from './Overlay'
import { ToastHost } from './toast'

// A browser knows its insets only after the first drawing, which would hold everything back.
const firstMetrics = initialWindowMetrics ?? {
  frame: { x: 0, y: 0, width: 0, height: 0 },
  insets: { top: 0, right: 0, bottom: 0, left: 0 },
}

// An app that fails before it has drawn anything must not hide that behind the start picture.
const LONGEST_SPLASH_MS = 5000

/** Around the whole app: what this layer needs to have on the screen. */
export function PlatformRoot({ children }: { children: ReactNode }) {
  useEffect(() => {
    const timer = setTimeout(hideSplash, LONGEST_SPLASH_MS)
    return () => clearTimeout(timer)
  }, [])
  return (
    <GestureRoot>
      <KeyboardRoot>
        <SafeAreaProvider initialMetrics={firstMetrics}>
          <OverlayRoot>{children}</OverlayRoot>
          <Hosts />
          <ToastHost />
        </SafeAreaProvider>
      </KeyboardRoot>
    </GestureRoot>
  )
}
