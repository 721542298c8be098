import { createContext, useContext, useState } from 'react'
import { createPortal } from 'react-dom'
import { StyleSheet, View } from 'react-native'
import type { OverlayRoot as OverlayRootType, Overlay as OverlayType } from './Overlay.types'

const Place = createContext<Element | null>(null)

export const OverlayRoot: OverlayRootType = ({ children }) => {
  const [place, setPlace] = useState<Element | null>(null)
  return (
    <>
      <Place value={place}>{children}</Place>
      <View
        ref={(view) => setPlace(view as unknown as Element | null)}
        style={[StyleSheet.absoluteFill, styles.layer]}
      />
    </>
  )
}

export const Overlay: OverlayType = ({ children }) => {
  const place = useContext(Place)
  return (
    place &&
    createPortal(<View style={[StyleSheet.absoluteFill, styles.layer]}>{children}</View>, place)
  )
}

const styles = StyleSheet.create({ layer: { pointerEvents: 'box-none' } })
