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
import { CurrentPage } from './currentPage'
import { SETTLED_MS } from './drawnRows'
import { REMEMBERED, useRefreshColours } from './flatLists'
import type { PagesProps } from './Pages.types'

export type { PagesHandle, PagesProps } from './Pages.types'

export function Pages<T>(props: PagesProps<T>): ReactElement {
  const { data, keyOf, renderPage, drawAhead = 2, endAt = 2, scrolls = true, ref } = props
  const { refreshing = false, onRefresh } = props
  const refreshColours = useRefreshColours()
  const list = useRef<FlatList<T>>(null)
  const keys = data.map(keyOf)
  const [height, setHeight] = useState(0)
  const [current] = useState(() => new CurrentPage())
  const offset = useRef(0)
  const moving = useRef(false)
  const inView = useRef<string>(undefined)
  const reported = useRef(0)

  const follow = useEffectEvent(() => {
    if (height === 0) return
    const { onPage, onNear, onEnd } = props
    current.update({ keys, onPage, onNear, onEnd, endAt }, offset.current / height)
  })
  const noteInView = () => {
    inView.current = keys[Math.round(offset.current / height)]
  }
  const keepInView = useEffectEvent(() => {
    const index = keys.indexOf(inView.current ?? '')
    if (index < 0) noteInView()
    else if (!moving.current) offset.current = index * height
  })
  // Scrolls back to the current page if pages above were added or removed while another screen
  // covered this one: Android does not keep the page in view then.
  const moveIfNeeded = useEffectEvent(() => {
    if (moving.current || Math.abs(offset.current - reported.current) < 1) return
    list.current?.scrollToOffset({ offset: offset.current, animated: false })
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: new data may bring the end into view
  useEffect(() => {
    if (height === 0) return
    keepInView()
    follow()
    const timer = setTimeout(() => moveIfNeeded(), SETTLED_MS)
    return () => clearTimeout(timer)
  }, [data, height])
  useEffect(() => () => current.end(), [current])

  const move = (on: boolean) => {
    if (moving.current === on) return
    moving.current = on
    if (on) props.onDragStart?.()
    else props.onDragEnd?.()
  }
  useImperativeHandle(ref, () => ({
    toIndex(index, animated) {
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
          {...REMEMBERED}
          ref={list}
          data={data}
          keyExtractor={keyOf}
          renderItem={({ item, index }) => (
            <View style={{ height }}>
              <Page row={item} index={index} draw={renderPage as DrawPage} />
            </View>
          )}
          getItemLayout={(_, index) => ({ index, length: height, offset: index * height })}
          // Makes Android correct the scroll position in the same frame as pages above come or go.
          maintainVisibleContentPosition={{ minIndexForVisible: 0 }}
          pagingEnabled
          scrollEnabled={scrolls}
          initialNumToRender={1}
          maxToRenderPerBatch={1}
          windowSize={1 + 2 * drawAhead}
          removeClippedSubviews={false}
          showsVerticalScrollIndicator={false}
          scrollEventThrottle={16}
          onScroll={({ nativeEvent }) => {
            reported.current = nativeEvent.contentOffset.y
            offset.current = reported.current
            noteInView()
            follow()
          }}
          onScrollBeginDrag={() => move(true)}
          onScrollEndDrag={({ nativeEvent }) => {
            // Released exactly on a page: no momentum scroll follows, so `onMomentumScrollEnd` is
            // not called.
            if (nativeEvent.contentOffset.y % height < 1) move(false)
          }}
          onMomentumScrollEnd={() => move(false)}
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

type DrawPage = (row: unknown, index: number) => ReactElement

// Memoized, so that a change of one record re-renders no other page.
const Page = memo(function Page(page: { row: unknown; index: number; draw: DrawPage }) {
  return page.draw(page.row, page.index)
})

const styles = StyleSheet.create({ frame: { flex: 1 } })
