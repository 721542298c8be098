import { createContext, type ReactNode, useContext, useEffect, useId, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Portal, PortalHost, PortalProvider } from 'react-native-teleport'
import { useKeyboardRests } from '../touch/keyboard'
import type { OverlayRoot as OverlayRootType, Overlay as OverlayType } from './Overlay.types'

interface Place {
  host: string
  /** The ids of the open modal overlays in this host, the newest last. */
  modals: readonly string[]
  open(modal: string): () => void
}

const PlaceContext = createContext<Place | null>(null)

// The host that `PortalProvider` renders itself.
const OUTERMOST = 'root'

export const OverlayRoot: OverlayRootType = ({ children }) => {
  const inner = useId()
  if (useContext(PlaceContext) === null) {
    return (
      <PortalProvider>
        <Ground host={OUTERMOST}>{children}</Ground>
      </PortalProvider>
    )
  }
  return (
    <>
      <Ground host={inner}>{children}</Ground>
      <PortalHost name={inner} style={StyleSheet.absoluteFill} />
    </>
  )
}

function Ground({ host, children }: { host: string; children: ReactNode }) {
  const [modals, setModals] = useState<readonly string[]>([])
  const [open] = useState(() => (modal: string) => {
    setModals((prev) => [...prev, modal])
    return () => setModals((prev) => prev.filter((other) => other !== modal))
  })
  return (
    <PlaceContext value={{ host, modals, open }}>
      <View
        // Without this, React Native creates a native view here only while a modal overlay is
        // open, and each time moves all the views inside.
        collapsable={false}
        importantForAccessibility={hiddenIf(modals.length > 0)}
        style={styles.ground}
      >
        {children}
      </View>
    </PlaceContext>
  )
}

const hiddenIf = (isHidden: boolean) => (isHidden ? 'no-hide-descendants' : 'auto')

export const Overlay: OverlayType = ({ isModal = false, children }) => {
  const place = useContext(PlaceContext)
  const id = useId()
  const open = place?.open
  useEffect(() => {
    if (isModal) return open?.(id)
  }, [isModal, open, id])
  const modals = place?.modals ?? []
  const isCovered = modals.includes(id) && modals.at(-1) !== id
  // The package updates the overlay's position only when the anchor's layout changes, and with a
  // stale position presses miss the overlay. So the anchor moves by a point whenever the keyboard
  // has opened or closed.
  const top = useKeyboardRests() % 2
  return (
    <Portal hostName={place?.host ?? OUTERMOST} style={[styles.anchor, { top }]}>
      <View
        importantForAccessibility={hiddenIf(isCovered)}
        style={[StyleSheet.absoluteFill, styles.layer]}
      >
        {children}
      </View>
    </Portal>
  )
}

const styles = StyleSheet.create({
  ground: { flex: 1 },
  // Outside the normal layout, as the package makes the anchor as large as its host.
  anchor: { position: 'absolute', left: 0 },
  layer: { pointerEvents: 'box-none' },
})
