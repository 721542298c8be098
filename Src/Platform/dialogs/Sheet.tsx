import {
  BottomSheetFlatList,
  BottomSheetScrollView,
  type BottomSheetScrollViewMethods,
} from '@gorhom/bottom-sheet'
import { type ComponentProps, useLayoutEffect, useRef, useState } from 'react'
import type { NativeScrollEvent } from 'react-native'
import { hideKeyboardThen } from '../touch/keyboard'
import { ScrollToChildContext, useScrollToChild } from '../touch/scrollToChild'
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
    if (visible) return hideKeyboardThen(() => setMounted(true))
  }, [visible])
  return mounted && <MountedSheet {...props} onHidden={() => setMounted(false)} />
}

interface SheetScrollProps extends ComponentProps<typeof BottomSheetScrollView> {
  /** Keeps the end in view, as in a chat: on opening, with new content, above the keyboard. */
  followsEnd?: boolean
}

export function SheetScroll({ followsEnd = false, ...props }: SheetScrollProps) {
  const list = useRef<BottomSheetScrollViewMethods>(null)
  const scrollToEnd = followsEnd ? () => list.current?.scrollToEnd({ animated: false }) : undefined
  return (
    <ScrollToChildContext value={useScrollToChild(list)}>
      <BottomSheetScrollView
        ref={list}
        keyboardShouldPersistTaps="handled"
        onLayout={scrollToEnd}
        onContentSizeChange={scrollToEnd}
        {...props}
      />
    </ScrollToChildContext>
  )
}

type SheetListProps<T> = Omit<
  ComponentProps<typeof BottomSheetFlatList<T>>,
  'data' | 'onEndReached'
> & { data: readonly T[]; onEndReached?(): void }

/** How far the list must scroll before `onEndReached` can be called again for the same rows. */
const MIN_SCROLL_AWAY = 100

/**
 * Calls `onEndReached` as `List` calls `onEnd`: never without rows, and for the same rows only
 * after scrolling away and back. Otherwise an error message below the rows, which moves the end,
 * would cause one request after another.
 */
export function SheetList<T>({ data, onEndReached, ...rest }: SheetListProps<T>) {
  const scrollTop = useRef(0)
  const lastReported = useRef<{ data: unknown; top: number }>(undefined)
  // `BottomSheetFlatList` does call `onScroll`, though the prop is missing in its types.
  const scrollProps = {
    onScroll({ nativeEvent }: { nativeEvent: NativeScrollEvent }) {
      scrollTop.current = nativeEvent.contentOffset.y
      if (
        lastReported.current &&
        Math.abs(scrollTop.current - lastReported.current.top) > MIN_SCROLL_AWAY
      )
        lastReported.current = undefined
    },
  }
  return (
    <BottomSheetFlatList
      keyboardShouldPersistTaps="handled"
      {...rest}
      {...scrollProps}
      data={data}
      onEndReached={() => {
        if (!data.length || lastReported.current?.data === data) return
        lastReported.current = { data, top: scrollTop.current }
        onEndReached?.()
      }}
    />
  )
}
