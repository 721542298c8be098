import { createContext, use, useLayoutEffect, useRef } from 'react'
import { useSafeAreaInsets } from 'react-native-safe-area-context'

/** What lies behind the system's bar: a picture, or rows that run through it. Else the screen's ground. */
export type BehindBar = 'cover' | 'rows' | undefined

/** Tells the frame of the screen. */
export const BehindBarContext = createContext<(behind: BehindBar) => void>(() => {})

interface Cover {
  /** How far down the list it reaches. */
  height: number
  /** It is dark enough for white signs. */
  isDark: boolean
}

/** For a list that begins behind the system's bar: gives the function to call when it was scrolled. */
export function useCoverBehindBar({ height, isDark }: Cover): (scrollTop: number) => void {
  const tell = use(BehindBarContext)
  const { top } = useSafeAreaInsets()
  const scrollTop = useRef(0)
  const look = () => {
    if (scrollTop.current > height - top) tell('rows')
    else tell(isDark ? 'cover' : undefined)
  }
  useLayoutEffect(look)
  useLayoutEffect(() => () => tell(undefined), [tell])
  return (next) => {
    scrollTop.current = next
    look()
  }
}
