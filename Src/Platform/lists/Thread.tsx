import { memo, type ReactElement, use, useImperativeHandle, useRef, useState } from 'react'
import { FlatList, PixelRatio, ScrollView } from 'react-native'
import { REMEMBERED } from './flatLists'
import { CoveredContext, useRowsInPlace } from './rowsInPlace'
import type { ThreadProps } from './Thread.types'

export type { ThreadHandle, ThreadProps } from './Thread.types'

const AT_NEWEST = 40

const FROM_NEWEST = {
  minIndexForVisible: 0,
  // The system counts it in pixels.
  autoscrollToTopThreshold: PixelRatio.getPixelSizeForLayoutSize(AT_NEWEST),
}
const FROM_SECOND = { ...FROM_NEWEST, minIndexForVisible: 1 }

export function Thread<T>(props: ThreadProps<T>): ReactElement {
  const { keyOf, renderItem, endAt = 0.5, ref } = props
  const list = useRef<FlatList<T>>(null)
  const [isAtNewest, setAtNewest] = useState(true)
  const isCovered = use(CoveredContext)
  const data = useRowsInPlace(props.data, keyOf, isAtNewest)
  useImperativeHandle(ref, () => ({
    toNewest(animated) {
      list.current?.scrollToOffset({ offset: 0, animated })
    },
    toIndex(index, animated) {
      list.current?.scrollToIndex({ index, animated, viewPosition: 0.5 })
    },
  }))
  return (
    <FlatList
      {...REMEMBERED}
      ref={list}
      testID={props.testID}
      inverted
      data={data}
      keyExtractor={keyOf}
      renderItem={({ item, index }) => (
        <Row row={item} index={index} draw={renderItem as DrawRow} />
      )}
      // What is read stays in place when newer rows come; at the newest row the list follows them. It then
      // waits until it has scrolled, which it does not below another screen.
      maintainVisibleContentPosition={isCovered ? undefined : FROM_NEWEST}
      renderScrollComponent={(scroll) => (
        <ScrollView
          {...scroll}
          maintainVisibleContentPosition={props.bottom ? FROM_SECOND : FROM_NEWEST}
        />
      )}
      // Where one long message fills the window, the system would find nothing else to hold on to.
      removeClippedSubviews={false}
      ListHeaderComponent={props.bottom}
      ListFooterComponent={props.top}
      ListEmptyComponent={props.empty}
      // After each change the list looks once more whether rows are missing.
      updateCellsBatchingPeriod={200}
      onEndReached={props.onEnd}
      onEndReachedThreshold={endAt}
      scrollEventThrottle={32}
      onScroll={({ nativeEvent }) => {
        const near = nativeEvent.contentOffset.y < AT_NEWEST
        if (near === isAtNewest) return
        setAtNewest(near)
        props.onAtNewest?.(near)
      }}
      onScrollBeginDrag={props.onDragStart}
      // Rows that were never drawn have no known place: go near, then once more.
      onScrollToIndexFailed={({ index, averageItemLength }) => {
        list.current?.scrollToOffset({ offset: index * averageItemLength, animated: false })
        setTimeout(() => list.current?.scrollToIndex({ index, viewPosition: 0.5 }), 100)
      }}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
    />
  )
}

type DrawRow = (row: unknown, index: number) => ReactElement

// Remembered, so that a change of one record draws no other row.
const Row = memo(function Row(item: { row: unknown; index: number; draw: DrawRow }) {
  return item.draw(item.row, item.index)
})
