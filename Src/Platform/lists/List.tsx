import { FlashList, type FlashListRef } from '@shopify/flash-list'
import { type ReactElement, useEffect, useEffectEvent, useImperativeHandle, useRef } from 'react'
import { useWindowDimensions } from 'react-native'
import type { ListProps } from './List.types'
import { RowBoundary } from './RowBoundary'
import { shareInView, VisibleRows } from './visibleRows'

export type { ListHandle, ListProps } from './List.types'

export function List<T>(props: ListProps<T>): ReactElement {
  const { data, keyOf, typeOf, renderItem, header, footer, empty, testID, ref } = props
  const { endAt = 0.5, drawAhead = 1, bottomSpace = 0, visibleAt, onEnd, onVisible } = props
  const { height } = useWindowDimensions()
  const list = useRef<FlashListRef<T>>(null)
  const visible = useRef<VisibleRows>(null)

  useImperativeHandle(ref, () => ({
    toTop(animated) {
      list.current?.scrollToOffset({ offset: 0, animated })
    },
    toIndex(index, animated) {
      list.current?.scrollToIndex({ index, animated })?.catch(() => {})
    },
  }))

  // The package asks for the same share of every row, which a tall post on a small phone never shows.
  const tellVisible = () => {
    const shown = list.current
    if (!onVisible || !shown || !visible.current) return
    const { percent, ms } = visibleAt ?? { percent: 60, ms: 120 }
    const top = shown.getAbsoluteLastScrollOffset() - shown.getFirstItemOffset()
    const window = { top, bottom: top + shown.getWindowSize().height }
    const { startIndex, endIndex } = shown.computeVisibleIndices()
    // Both are negative in an empty list.
    const inView = data
      .slice(Math.max(0, startIndex), Math.max(0, endIndex + 1))
      .flatMap((row, at) => {
        const place = shown.getLayout(startIndex + at)
        if (!place) return []
        const share = shareInView({ top: place.y, bottom: place.y + place.height }, window)
        return share >= percent ? { key: keyOf(row), share } : []
      })
    visible.current.update(inView, ms)
  }
  const tell = useEffectEvent((keys: string[], byShare: string[]) => onVisible?.(keys, byShare))
  const rowsChanged = useEffectEvent(tellVisible)
  useEffect(() => {
    const rows = new VisibleRows((...rows) => tell(...rows))
    visible.current = rows
    return () => rows.end()
  }, [])
  // biome-ignore lint/correctness/useExhaustiveDependencies: other rows may have come to the same places
  useEffect(() => rowsChanged(), [data])

  return (
    <FlashList
      ref={list}
      testID={testID}
      data={data}
      keyExtractor={keyOf}
      getItemType={typeOf}
      // The key keeps what a row holds in its state from showing up in the row that takes its place.
      renderItem={({ item, index }) => (
        <RowBoundary key={keyOf(item)} row={item}>
          {renderItem(item, index)}
        </RowBoundary>
      )}
      ListHeaderComponent={header}
      ListFooterComponent={footer}
      ListEmptyComponent={empty}
      onEndReached={onEnd}
      onEndReachedThreshold={endAt}
      refreshing={props.refreshing ?? false}
      onRefresh={props.onRefresh}
      onScroll={tellVisible}
      onCommitLayoutEffect={tellVisible}
      drawDistance={drawAhead * height}
      maintainVisibleContentPosition={{ disabled: true }}
      contentContainerStyle={{ paddingBottom: bottomSpace }}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
    />
  )
}
