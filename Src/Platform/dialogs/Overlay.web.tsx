import { createContext, useContext, useLayoutEffect, useRef, useState } from 'react'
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

export const Overlay: OverlayType = ({ isModal = false, children }) => {
  const place = useContext(Place)
  const layer = useRef<View>(null)
  useLayoutEffect(() => {
    const element = layer.current as unknown as HTMLElement | null
    if (isModal && place && element) return shutOut([...before(place), ...before(element)])
  }, [isModal, place])
  useLayoutEffect(() => {
    const element = layer.current as unknown as HTMLElement | null
    if (place) element?.addEventListener('scroll', stayInPlace, { capture: true })
  }, [place])
  return (
    place &&
    createPortal(
      <View ref={layer} style={[StyleSheet.absoluteFill, styles.layer]}>
        {children}
      </View>,
      place,
    )
  )
}

/**
 * Scrolls elements with hidden overflow back to the top: the browser scrolls them when a field that
 * is still sliding in gets the focus, and the user cannot scroll them back.
 */
function stayInPlace({ target }: Event): void {
  if (target instanceof HTMLDivElement && getComputedStyle(target).overflowY === 'hidden') {
    target.scrollTop = 0
  }
}

/** The siblings that an element covers. A modal overlay disables them, but not toasts above it. */
function before(element: Element): HTMLElement[] {
  const found: HTMLElement[] = []
  let next = element.previousElementSibling
  while (next) {
    if (next instanceof HTMLElement) found.push(next)
    next = next.previousElementSibling
  }
  return found
}

const shut = new Map<HTMLElement, number>()

function shutOut(elements: HTMLElement[]): () => void {
  const count = (by: number) => {
    for (const element of elements) {
      const times = (shut.get(element) ?? 0) + by
      if (times > 0) shut.set(element, times)
      else shut.delete(element)
      element.inert = times > 0
    }
  }
  count(1)
  return () => count(-1)
}

const styles = StyleSheet.create({ layer: { pointerEvents: 'box-none' } })
