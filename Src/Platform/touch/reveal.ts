import { createContext, type RefObject, useContext, useEffect, useRef, useState } from 'react'
import type { View } from 'react-native'

/** What stays in sight above the field. */
const ABOVE = 24

type Reveal = (view: View) => void

/** Its types leave out how to get at the content. */
interface ScrollingForm {
  getInnerViewRef?(): View | null
  scrollTo(place: { y: number; animated: boolean }): void
}

/** Given by what scrolls a form. */
export const RevealContext = createContext<Reveal>(() => {})

export function useRevealIn(list: RefObject<unknown>): Reveal {
  const [reveal] = useState(() => (view: View) => {
    const form = list.current as ScrollingForm | null
    const content = form?.getInnerViewRef?.()
    if (!content) return
    view.measureLayout(content, (_left, top) => {
      form?.scrollTo({ y: Math.max(0, top - ABOVE), animated: true })
    })
  })
  return reveal
}

/** Scrolls to the view each time that `attention` has grown. */
export function useScrollIntoView(attention = 0): RefObject<View | null> {
  const view = useRef<View>(null)
  const reveal = useContext(RevealContext)
  useEffect(() => {
    if (attention && view.current) reveal(view.current)
  }, [attention, reveal])
  return view
}
