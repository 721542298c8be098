import { memo, type ReactElement, use, useImperativeHandle, useRef, useState } from 'react'
import { FlatList, PixelRatio, ScrollView } from 'react-native'
import { MEMOIZED_ROWS } from './flatLists'
import { CoveredContext, useStableRows } from './rowsInPlace'
import type { ThreadProps } from './Thread.types'

export type { ThreadHandle, ThreadProps } from './Thread.types'

const NEWEST_DISTANCE = 40

const KEEP_FROM_NEWEST = {
  minIndexForVisible: 0,
  // Within this distance of the newest row, the list scrolls to new rows. Android expects pixels.
  autoscrollToTopThreshold: PixelRatio.getPixelSizeForLayoutSize(NEWEST_DISTANCE),
}
const KEEP_FROM_SECOND = { ...KEEP_FROM_NEWEST, minIndexForVisible: 1 }

export function Thread<T>(props: ThreadProps<T>): ReactElement {
  const { keyOf, renderItem, endAt = 0.5, ref } = props
  const list = useRef<FlatList<T>>(null)
  const [isAtNewest, setAtNewest] = useState(true)
  const isCovered = use(CoveredContext)
  const data = useStableRows(props.data, keyOf, isAtNewest)
  useImperativeHandle(ref, () => ({
    scrollToNewest(animated) {
      list.current?.scrollToOffset({ offset: 0, animated })
    },
    scrollToIndex(index, animated) {
      list.current?.scrollToIndex({ index, animated, viewPosition: 0.5 })
    },
  }))
  return (
    <FlatList
      {...MEMOIZED_ROWS}
      ref={list}
      testID={props.testID}
      inverted
      data={data}
      keyExtractor={keyOf}
      renderItem={({ item, index }) => (
        <Row row={item} index={index} render={renderItem as RenderRow} />
      )}
      // Keeps the same rows rendered when newer ones are added. Off while another screen covers the
      // list: FlatList would render no more rows until a scroll event, and none comes then.
      maintainVisibleContentPosition={isCovered ? undefined : KEEP_FROM_NEWEST}
      renderScrollComponent={(scroll) => (
        <ScrollView
          {...scroll}
          maintainVisibleContentPosition={props.bottom ? KEEP_FROM_SECOND : KEEP_FROM_NEWEST}
        />
      )}
      // Keeps `bottom` attached while it is out of view. With `KEEP_FROM_SECOND`, Android skips the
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
        const isNear = nativeEvent.contentOffset.y < NEWEST_DISTANCE
        if (isNear === isAtNewest) return
        setAtNewest(isNear)
        props.onAtNewest?.(isNear)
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

type RenderRow = (row: unknown, index: number) => ReactElement

// Memoized, so that a change of one record re-renders no other row.
const Row = memo(function Row(props: { row: unknown; index: number; render: RenderRow }) {
  return props.render(props.row, props.index)
})
