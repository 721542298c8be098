import {
  memo,
  type ReactElement,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { FlatList, RefreshControl, StyleSheet, View } from 'react-native'
import { PageTracker } from './currentPage'
import { MEMOIZED_ROWS, useRefreshColours } from './flatLists'
import type { PagesProps } from './Pages.types'
import { SETTLE_MS } from './renderedRows'

export type { PagesHandle, PagesProps } from './Pages.types'

export function Pages<T>(props: PagesProps<T>): ReactElement {
  const { data, keyOf, renderPage, renderAhead = 2, endAt = 2, canScroll = true, ref } = props
  const { refreshing = false, onRefresh } = props
  const refreshColours = useRefreshColours()
  const list = useRef<FlatList<T>>(null)
  const keys = data.map(keyOf)
  const [height, setHeight] = useState(0)
  const [tracker] = useState(() => new PageTracker())
  const offset = useRef(0)
  const isMoving = useRef(false)
  const visibleKey = useRef<string>(undefined)
  const reportedOffset = useRef(0)

  const reportPosition = useEffectEvent(() => {
    if (height === 0) return
    const { onPage, onHalfVisible, onEnd } = props
    tracker.update(
      { keys, onPage, onHalfVisible, onEnd, maxPagesLeft: endAt },
      offset.current / height,
    )
  })
  const saveVisiblePage = () => {
    visibleKey.current = keys[Math.round(offset.current / height)]
  }
  const keepVisiblePage = useEffectEvent(() => {
    const index = keys.indexOf(visibleKey.current ?? '')
    if (index < 0) saveVisiblePage()
    else if (!isMoving.current) offset.current = index * height
  })
  // Scrolls back to the current page if pages above were added or removed while another screen
  // covered this one: Android does not keep the page in view then.
  const correctScroll = useEffectEvent(() => {
    if (isMoving.current || Math.abs(offset.current - reportedOffset.current) < 1) return
    list.current?.scrollToOffset({ offset: offset.current, animated: false })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: new data may bring the end into view
  useEffect(() => {
    if (height === 0) return
    keepVisiblePage()
    reportPosition()
    const timer = setTimeout(() => correctScroll(), SETTLE_MS)
    return () => clearTimeout(timer)
  }, [data, height])
  useEffect(() => () => tracker.stop(), [tracker])

  const setMoving = (next: boolean) => {
    if (isMoving.current === next) return
    isMoving.current = next
    if (next) props.onDragStart?.()
    else props.onDragEnd?.()
  }
  useImperativeHandle(ref, () => ({
    scrollToIndex(index, animated) {
      list.current?.scrollToOffset({ offset: index * height, animated })
    },
  }))

  return (
    <View
      testID={props.testID}
      style={styles.frame}
      onLayout={({ nativeEvent: { layout } }) => setHeight(layout.height)}
    >
      {height > 0 && (
        <FlatList
          {...MEMOIZED_ROWS}
          ref={list}
          data={data}
          keyExtractor={keyOf}
          renderItem={({ item, index }) => (
            <View style={{ height }}>
              <Page row={item} index={index} render={renderPage as RenderPage} />
            </View>
          )}
          getItemLayout={(_, index) => ({ index, length: height, offset: index * height })}
          // Makes Android correct the scroll position in the same frame as pages above come or go.
          maintainVisibleContentPosition={{ minIndexForVisible: 0 }}
          pagingEnabled
          scrollEnabled={canScroll}
          initialNumToRender={1}
          maxToRenderPerBatch={1}
          windowSize={1 + 2 * renderAhead}
          removeClippedSubviews={false}
          showsVerticalScrollIndicator={false}
          scrollEventThrottle={16}
          onScroll={({ nativeEvent }) => {
            reportedOffset.current = nativeEvent.contentOffset.y
            offset.current = reportedOffset.current
            saveVisiblePage()
            reportPosition()
          }}
          onScrollBeginDrag={() => setMoving(true)}
          onScrollEndDrag={({ nativeEvent }) => {
            // Released exactly on a page: no momentum scroll follows, so `onMomentumScrollEnd` is
            // not called.
            if (nativeEvent.contentOffset.y % height < 1) setMoving(false)
          }}
          onMomentumScrollEnd={() => setMoving(false)}
          refreshControl={
            onRefresh && (
              <RefreshControl {...refreshColours} refreshing={refreshing} onRefresh={onRefresh} />
            )
          }
          ListFooterComponent={props.footer}
          ListEmptyComponent={props.empty && <View style={{ height }}>{props.empty}</View>}
        />
      )}
    </View>
  )
}

type RenderPage = (row: unknown, index: number) => ReactElement

// Memoized, so that a change of one record re-renders no other page.
const Page = memo(function Page(props: { row: unknown; index: number; render: RenderPage }) {
  return props.render(props.row, props.index)
})

const styles = StyleSheet.create({ frame: { flex: 1 } })
