import {
  BottomSheetFlatList,
  BottomSheetScrollView,
  type BottomSheetScrollViewMethods,
} from '@gorhom/bottom-sheet'
import { type ComponentProps, useLayoutEffect, useRef, useState } from 'react'
import type { NativeScrollEvent } from 'react-native'
import { afterKeyboard } from '../touch/keyboard'
import { RevealContext, useRevealIn } from '../touch/reveal'
import { MountedSheet } from './MountedSheet'
import type { SheetProps } from './Sheet.types'

export { OverlayRoot as SheetRoot } from './Overlay'
export type { SheetHandle, SheetProps } from './Sheet.types'

/**
 * Mounted from the first moment it shows until it has slid away. A keyboard goes first: whatever made
 * room for it would still move, and with it the place where the sheet's buttons are looked for.
 */
export function Sheet(props: SheetProps) {
  const { visible } = props
  const [mounted, setMounted] = useState(false)
  useLayoutEffect(() => {
    if (visible) return afterKeyboard(() => setMounted(true))
  }, [visible])
  return mounted && <MountedSheet {...props} onGone={() => setMounted(false)} />
}

interface SheetScrollProps extends ComponentProps<typeof BottomSheetScrollView> {
  /** As in a chat: its end is in view when it opens, grows, or makes room for the keyboard. */
  followsEnd?: boolean
}

export function SheetScroll({ followsEnd = false, ...props }: SheetScrollProps) {
  const list = useRef<BottomSheetScrollViewMethods>(null)
  const toEnd = followsEnd ? () => list.current?.scrollToEnd({ animated: false }) : undefined
  return (
    <RevealContext value={useRevealIn(list)}>
      <BottomSheetScrollView
        ref={list}
        keyboardShouldPersistTaps="handled"
        onLayout={toEnd}
        onContentSizeChange={toEnd}
        {...props}
      />
    </RevealContext>
  )
}

type SheetListProps<T> = Omit<
  ComponentProps<typeof BottomSheetFlatList<T>>,
  'data' | 'onEndReached'
> & { data: readonly T[]; onEndReached?(): void }

/** Whoever scrolls so far and reaches the end has come there anew. */
const AWAY = 100

/**
 * Tells its end as `List` does: not without rows, and for the same ones only to somebody who comes there
 * again. Otherwise a word about a failure below the rows would move the end and ask without end.
 */
export function SheetList<T>({ data, onEndReached, ...rest }: SheetListProps<T>) {
  const top = useRef(0)
  const lastReported = useRef<{ data: unknown; top: number }>(undefined)
  // The sheet's list passes it on, though its types leave it out.
  const scrolling = {
    onScroll({ nativeEvent }: { nativeEvent: NativeScrollEvent }) {
      top.current = nativeEvent.contentOffset.y
      if (lastReported.current && Math.abs(top.current - lastReported.current.top) > AWAY)
        lastReported.current = undefined
    },
  }
  return (
    <BottomSheetFlatList
      keyboardShouldPersistTaps="handled"
      {...rest}
      {...scrolling}
      data={data}
      onEndReached={() => {
        if (!data.length || lastReported.current?.data === data) return
        lastReported.current = { data, top: top.current }
        onEndReached?.()
      }}
    />
  )
}
