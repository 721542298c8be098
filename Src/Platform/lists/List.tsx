import {
  type ComponentProps,
  createContext,
  memo,
  type ReactElement,
  use,
  useEffect,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { FlatList, RefreshControl, ScrollView, StyleSheet, View } from 'react-native'
import { MEMOIZED_ROWS, useRefreshColours } from './flatLists'
import type { ListProps } from './List.types'
import { RowBoundary } from './RowBoundary'
import { INITIAL_LAYOUT, RenderedRows } from './renderedRows'
import { CoveredContext, useStableRows } from './rowsInPlace'

export type { ListHandle, ListProps } from './List.types'

export function List<T>(props: ListProps<T>): ReactElement {
  const { keyOf, renderItem, header, footer, empty, bottomSpace = 0, testID, ref } = props
  const { endAt, visibleAt, refreshing = false, onRefresh, onVisible, onScrolled } = props
  const refreshColours = useRefreshColours()
  const list = useRef<FlatList<T | PlaceholderRow>>(null)
  const [listLayout, setListLayout] = useState(INITIAL_LAYOUT)
  const [renderedRows] = useState(() => new RenderedRows(setListLayout))
  const isCovered = use(CoveredContext)
  // At the top of the list new rows are shown at once: there is no scroll position to keep.
  const data = useStableRows(props.data, keyOf, !listLayout.isBelowHeader)
  // No `onEnd` while new rows are held back: the last row shown may not be the last one loaded.
  const onEnd = data === props.data ? props.onEnd : undefined

  useLayoutEffect(() => () => renderedRows.stop(), [renderedRows])
  useEffect(() => {
    if (!isCovered) return
    renderedRows.keepPosition((offset) => list.current?.scrollToOffset({ offset, animated: false }))
    return () => renderedRows.keepPosition()
  }, [renderedRows, isCovered])
  useEffect(() => renderedRows.onRender({ data, endAt, visibleAt, onVisible, onEnd }))
  useImperativeHandle(ref, () => ({
    scrollToTop(animated) {
      const scrollTo = (offset: number, animated: boolean) =>
        list.current?.scrollToOffset({ offset, animated })
      // From far down, jumps near the top first, or it would render rows that only fly past.
      if (animated && renderedRows.scrollTop > 2 * renderedRows.height)
        scrollTo(1.5 * renderedRows.height, false)
      if (animated) requestAnimationFrame(() => scrollTo(0, true))
      else scrollTo(0, false)
    },
  }))

  // An empty list gets a placeholder row. Without it, FlatList would take longer to fill the window
  // when the first rows arrive.
  const items = data.length > 0 ? data : [new PlaceholderRow(empty)]
  return (
    <RowsContext value={renderedRows}>
      <FlatList
        {...MEMOIZED_ROWS}
        ref={list}
        testID={testID}
        data={items}
        keyExtractor={(row) => (row instanceof PlaceholderRow ? 'no rows' : keyOf(row))}
        renderItem={({ item }) =>
          item instanceof PlaceholderRow ? (
            item.placeholder
          ) : (
            <Row row={item} render={renderItem as (row: unknown) => ReactElement} />
          )
        }
        CellRendererComponent={Cell}
        // Always rendered: at the top Android keeps the header in place, so new rows appear below
        // it. Without a header it would keep the first row in place, with the new rows out of view
        // above.
        ListHeaderComponent={header ?? <View />}
        ListHeaderComponentStyle={styles.header}
        ListFooterComponent={footer}
        onLayout={({ nativeEvent: { layout } }) => renderedRows.onResize(layout.height)}
        onScroll={({ nativeEvent }) => {
          renderedRows.onScroll(nativeEvent.contentOffset.y)
          onScrolled?.(nativeEvent.contentOffset.y)
        }}
        // Keeps the same rows rendered when others are added above. Off at the top and while
        // another screen covers the list: FlatList would render no more rows until a scroll event,
        // and none comes then.
        maintainVisibleContentPosition={
          listLayout.isBelowHeader && !isCovered ? KEEP_POSITION : undefined
        }
        renderScrollComponent={(scroll) => (
          <ScrollView
            {...scroll}
            maintainVisibleContentPosition={KEEP_POSITION}
            refreshControl={
              onRefresh && (
                <RefreshControl {...refreshColours} refreshing={refreshing} onRefresh={onRefresh} />
              )
            }
          />
        )}
        // Android needs the views of the rows to keep the scroll position: it must not remove any.
        removeClippedSubviews={false}
        initialNumToRender={1}
        maxToRenderPerBatch={listLayout.rowsPerHalfView}
        windowSize={5}
        // Longer than the default of 50 ms: several changes cause one check for missing rows.
        updateCellsBatchingPeriod={200}
        contentContainerStyle={{ paddingBottom: bottomSpace }}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
      />
    </RowsContext>
  )
}

const KEEP_POSITION = { minIndexForVisible: 0 }

/** The placeholder row of an empty list. */
class PlaceholderRow {
  constructor(readonly placeholder: ReactElement | null = null) {}
}

const RowsContext = createContext<RenderedRows | undefined>(undefined)

interface CellProps extends ComponentProps<typeof View> {
  cellKey: string
  index: number
  item: unknown
}

/** The view around a row. It reports the row's position and height to `RenderedRows`. */
function Cell({ cellKey, index, item, onLayout, ...view }: CellProps) {
  const renderedRows = use(RowsContext)
  useLayoutEffect(() => () => renderedRows?.onRowRemoved(cellKey), [renderedRows, cellKey])
  return (
    <View
      {...view}
      onLayout={(event) => {
        if (!(item instanceof PlaceholderRow))
          renderedRows?.onRowLayout(cellKey, index, event.nativeEvent.layout)
        onLayout?.(event)
      }}
    />
  )
}

interface RowProps {
  row: unknown
  render(row: unknown): ReactElement
}

// Memoized, so that a change of one record re-renders no other row.
const Row = memo(function Row({ row, render }: RowProps) {
  return <RowBoundary row={row}>{render(row)}</RowBoundary>
})

const styles = StyleSheet.create({ header: { minHeight: 1 } })
