import { createContext, type RefObject, useContext, useEffect, useRef, useState } from 'react'
import type { View } from 'react-native'

/** How much space stays visible above the view that is scrolled to. */
const SPACE_ABOVE = 24

type ScrollToChild = (view: View) => void

/** `getInnerViewRef` is missing in the types of React Native's scroll view. */
interface ScrollingForm {
  getInnerViewRef?(): View | null
  scrollTo(place: { y: number; animated: boolean }): void
}

/** Scrolls to a view in the form around it. Each scrolling form provides this function. */
export const ScrollToChildContext = createContext<ScrollToChild>(() => {})

export function useScrollToChild(formRef: RefObject<unknown>): ScrollToChild {
  const [scrollToChild] = useState(() => (view: View) => {
    const form = formRef.current as ScrollingForm | null
    const content = form?.getInnerViewRef?.()
    if (!content) return
    view.measureLayout(content, (_left, top) => {
      form?.scrollTo({ y: Math.max(0, top - SPACE_ABOVE), animated: true })
    })
  })
  return scrollToChild
}

/** Returns a ref for a view. The form scrolls to it when `trigger` changes, except to 0. */
export function useScrollIntoView(trigger = 0): RefObject<View | null> {
  const view = useRef<View>(null)
  const scrollToChild = useContext(ScrollToChildContext)
  useEffect(() => {
    if (trigger && view.current) scrollToChild(view.current)
  }, [trigger, scrollToChild])
  return view
}
