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
 * Mounts the sheet when it becomes visible, and unmounts it once it has slid away. Hides the
 * keyboard first: a closing keyboard moves the layout, and presses would miss the sheet's buttons.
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
  /** Keeps the end in view, as in a chat: on opening, with new content, above the keyboard. */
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

/** How far the list must scroll before `onEndReached` can be called again for the same rows. */
const AWAY = 100

/**
 * Calls `onEndReached` as `List` calls `onEnd`: never without rows, and for the same rows only
 * after scrolling away and back. Otherwise an error message below the rows, which moves the end,
 * would cause one request after another.
 */
export function SheetList<T>({ data, onEndReached, ...rest }: SheetListProps<T>) {
  const top = useRef(0)
  const lastReported = useRef<{ data: unknown; top: number }>(undefined)
  // `BottomSheetFlatList` does call `onScroll`, though the prop is missing in its types.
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
