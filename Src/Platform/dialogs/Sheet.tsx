import {
  BottomSheetFlatList,
  BottomSheetScrollView,
  type BottomSheetScrollViewMethods,
} from '@gorhom/bottom-sheet'
import { type ComponentProps, useRef, useState } from 'react'
import { RevealContext, useRevealIn } from '../touch/reveal'
import { MountedSheet } from './MountedSheet'
import type { SheetProps } from './Sheet.types'

export { OverlayRoot as SheetRoot } from './Overlay'
export type { SheetHandle, SheetProps } from './Sheet.types'

/** Mounted from the first moment it shows until it has slid away. */
export function Sheet(props: SheetProps) {
  const { visible } = props
  const [mounted, setMounted] = useState(visible)
  const [wasVisible, setWasVisible] = useState(visible)
  if (visible !== wasVisible) {
    setWasVisible(visible)
    if (visible) setMounted(true)
  }
  return mounted && <MountedSheet {...props} onGone={() => setMounted(false)} />
}

export function SheetScroll(props: ComponentProps<typeof BottomSheetScrollView>) {
  const list = useRef<BottomSheetScrollViewMethods>(null)
  return (
    <RevealContext value={useRevealIn(list)}>
      <BottomSheetScrollView ref={list} keyboardShouldPersistTaps="handled" {...props} />
    </RevealContext>
  )
}

export function SheetList<T>(props: ComponentProps<typeof BottomSheetFlatList<T>>) {
  return <BottomSheetFlatList keyboardShouldPersistTaps="handled" {...props} />
}
