import type { ReactNode } from 'react'
import { initialWindowMetrics, SafeAreaProvider } from 'react-native-safe-area-context'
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

/** Around the whole app: what this layer needs to have on the screen. */
export function PlatformRoot({ children }: { children: ReactNode }) {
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
