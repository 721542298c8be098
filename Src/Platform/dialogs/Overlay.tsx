import { createContext, type ReactNode, useContext, useEffect, useId, useState } from 'react'
import { StyleSheet, View } from 'react-native'
import { Portal, PortalHost, PortalProvider } from 'react-native-teleport'
import { useKeyboardSettleCount } from '../touch/keyboard'
import type { OverlayRoot as OverlayRootType, Overlay as OverlayType } from './Overlay.types'

interface OverlayHost {
  hostName: string
  /** The ids of the open modal overlays in this host, the newest last. */
  modals: readonly string[]
  addModal(modalId: string): () => void
}

const HostContext = createContext<OverlayHost | null>(null)

// The host that `PortalProvider` renders itself.
const ROOT_HOST = 'root'

/** The outermost root uses the host of `PortalProvider`. Each one inside it has its own host. */
export const OverlayRoot: OverlayRootType = ({ children }) => {
  const hostId = useId()
  if (useContext(HostContext) === null) {
    return (
      <PortalProvider>
        <ContentBelowOverlays hostName={ROOT_HOST}>{children}</ContentBelowOverlays>
      </PortalProvider>
    )
  }
  return (
    <>
      <ContentBelowOverlays hostName={hostId}>{children}</ContentBelowOverlays>
      <PortalHost name={hostId} style={StyleSheet.absoluteFill} />
    </>
  )
}

function ContentBelowOverlays({ hostName, children }: { hostName: string; children: ReactNode }) {
  const [modals, setModals] = useState<readonly string[]>([])
  const [addModal] = useState(() => (modalId: string) => {
    setModals((prev) => [...prev, modalId])
    return () => setModals((prev) => prev.filter((id) => id !== modalId))
  })
  return (
    <HostContext value={{ hostName, modals, addModal }}>
      <View
        // Without this, React Native creates a native view here only while a modal overlay is
        // open, and each time moves all the views inside.
        collapsable={false}
        importantForAccessibility={hiddenIf(modals.length > 0)}
        style={styles.background}
      >
        {children}
      </View>
    </HostContext>
  )
}

const hiddenIf = (isHidden: boolean) => (isHidden ? 'no-hide-descendants' : 'auto')

export const Overlay: OverlayType = ({ isModal = false, children }) => {
  const overlayHost = useContext(HostContext)
  const id = useId()
  const addModal = overlayHost?.addModal
  useEffect(() => {
    if (isModal) return addModal?.(id)
  }, [isModal, addModal, id])
  const modals = overlayHost?.modals ?? []
  const isCovered = modals.includes(id) && modals.at(-1) !== id
  // The package updates the overlay's position only when the anchor's layout changes, and with a
  // stale position presses miss the overlay. So the anchor moves by a point whenever the keyboard
  // has opened or closed.
  const top = useKeyboardSettleCount() % 2
  return (
    <Portal hostName={overlayHost?.hostName ?? ROOT_HOST} style={[styles.anchor, { top }]}>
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
  background: { flex: 1 },
  // Outside the normal layout, as the package makes the anchor as large as its host.
  anchor: { position: 'absolute', left: 0 },
  layer: { pointerEvents: 'box-none' },
})
