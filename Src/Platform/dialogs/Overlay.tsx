import { createContext, useContext, useId } from 'react'
import { StyleSheet, View } from 'react-native'
import { Portal, PortalHost, PortalProvider } from 'react-native-teleport'
import type { OverlayRoot as OverlayRootType, Overlay as OverlayType } from './Overlay.types'

const Place = createContext<string | null>(null)

// The name of the host that the provider brings along.
const OUTERMOST = 'root'

export const OverlayRoot: OverlayRootType = ({ children }) => {
  const inner = useId()
  if (useContext(Place) === null) {
    return (
      <PortalProvider>
        <Place value={OUTERMOST}>{children}</Place>
      </PortalProvider>
    )
  }
  return (
    <>
      <Place value={inner}>{children}</Place>
      <PortalHost name={inner} style={StyleSheet.absoluteFill} />
    </>
  )
}

export const Overlay: OverlayType = ({ children }) => (
  <Portal hostName={useContext(Place) ?? OUTERMOST} style={styles.anchor}>
    <View style={[StyleSheet.absoluteFill, styles.layer]}>{children}</View>
  </Portal>
)

const styles = StyleSheet.create({
  // As large as its host, so it must not take part in the layout around it.
  anchor: { position: 'absolute', top: 0, left: 0 },
  layer: { pointerEvents: 'box-none' },
})
