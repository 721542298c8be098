import { memo, type ReactElement, use, useImperativeHandle, useRef, useState } from 'react'
import { FlatList, PixelRatio, ScrollView } from 'react-native'
import { REMEMBERED } from './flatLists'
import { CoveredContext, useRowsInPlace } from './rowsInPlace'
import type { ThreadProps } from './Thread.types'

export type { ThreadHandle, ThreadProps } from './Thread.types'

const AT_NEWEST = 40

const FROM_NEWEST = {
  minIndexForVisible: 0,
  // Within this distance of the newest row, the list scrolls to new rows. Android expects pixels.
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
      // Keeps the same rows rendered when newer ones are added. Off while another screen covers the
      // list: FlatList would render no more rows until a scroll event, and none comes then.
      maintainVisibleContentPosition={isCovered ? undefined : FROM_NEWEST}
      renderScrollComponent={(scroll) => (
        <ScrollView
          {...scroll}
          maintainVisibleContentPosition={props.bottom ? FROM_SECOND : FROM_NEWEST}
        />
      )}
      // Keeps `bottom` attached while it is out of view. With `FROM_SECOND`, Android skips the
      // first attached view when it looks for a row to keep in place: that must not be a message.
      removeClippedSubviews={false}
      ListHeaderComponent={props.bottom}
      ListFooterComponent={props.top}
      ListEmptyComponent={props.empty}
      // Longer than the default of 50 ms: several changes cause one check for missing rows.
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
      // A row that was never rendered has no known position: scrolls near it, then tries again.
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

// Memoized, so that a change of one record re-renders no other row.
const Row = memo(function Row(item: { row: unknown; index: number; draw: DrawRow }) {
  return item.draw(item.row, item.index)
})
