import { createContext, useContext, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { StyleSheet, View } from 'react-native'
import type { OverlayRoot as OverlayRootType, Overlay as OverlayType } from './Overlay.types'

const HostContext = createContext<Element | null>(null)

/** Renders `children` and, above them, the host: the element that contains their overlays. */
export const OverlayRoot: OverlayRootType = ({ children }) => {
  const [host, setHost] = useState<Element | null>(null)
  return (
    <>
      <HostContext value={host}>{children}</HostContext>
      <View
        ref={(view) => setHost(view as unknown as Element | null)}
        style={[StyleSheet.absoluteFill, styles.layer]}
      />
    </>
  )
}

export const Overlay: OverlayType = ({ isModal = false, children }) => {
  const host = useContext(HostContext)
  const layer = useRef<View>(null)
  useLayoutEffect(() => {
    const element = layer.current as unknown as HTMLElement | null
    if (isModal && host && element)
      return makeInert([...siblingsBefore(host), ...siblingsBefore(element)])
  }, [isModal, host])
  useLayoutEffect(() => {
    const element = layer.current as unknown as HTMLElement | null
    if (host) element?.addEventListener('scroll', undoFocusScroll, { capture: true })
  }, [host])
  return (
    host &&
    createPortal(
      <View ref={layer} style={[StyleSheet.absoluteFill, styles.layer]}>
        {children}
      </View>,
      host,
    )
  )
}

/**
 * Scrolls elements with hidden overflow back to the top: the browser scrolls them when a field that
 * is still sliding in gets the focus, and the user cannot scroll them back.
 */
function undoFocusScroll({ target }: Event): void {
  if (target instanceof HTMLDivElement && getComputedStyle(target).overflowY === 'hidden') {
    target.scrollTop = 0
  }
}

/** The siblings that an element covers. A modal overlay disables them, but not toasts above it. */
function siblingsBefore(element: Element): HTMLElement[] {
  const siblings: HTMLElement[] = []
  let next = element.previousElementSibling
  while (next) {
    if (next instanceof HTMLElement) siblings.push(next)
    next = next.previousElementSibling
  }
  return siblings
}

const inertCounts = new Map<HTMLElement, number>()

/** Disables the elements until the returned function is called. Counts, as overlays may overlap. */
function makeInert(elements: HTMLElement[]): () => void {
  const changeCounts = (change: number) => {
    for (const element of elements) {
      const count = (inertCounts.get(element) ?? 0) + change
      if (count > 0) inertCounts.set(element, count)
      else inertCounts.delete(element)
      element.inert = count > 0
    }
  }
  changeCounts(1)
  return () => changeCounts(-1)
}

const styles = StyleSheet.create({ layer: { pointerEvents: 'box-none' } })
