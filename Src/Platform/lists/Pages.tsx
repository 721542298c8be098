import { type ReactElement, useImperativeHandle, useRef, useState } from 'react'
import { FlatList, View } from 'react-native'
import type { PagesProps } from './Pages.types'

export type { PagesHandle, PagesProps } from './Pages.types'

export function Pages<T>(props: PagesProps<T>): ReactElement {
  const { data, keyOf, renderPage, scrolls = true, endAt = 2, onPage, ref } = props
  const list = useRef<FlatList<T>>(null)
  const [height, setHeight] = useState(0)
  useImperativeHandle(ref, () => ({
    toIndex(index, animated) {
      list.current?.scrollToOffset({ offset: index * height, animated })
    },
  }))
  return (
    <View
      testID={props.testID}
      style={{ flex: 1 }}
      onLayout={({ nativeEvent: { layout } }) => setHeight(layout.height)}
    >
      {height > 0 && (
        <FlatList
          ref={list}
          data={data}
          keyExtractor={keyOf}
          renderItem={({ item, index }) => (
            <View style={{ height }}>{renderPage(item, index)}</View>
          )}
          getItemLayout={(_, index) => ({ index, length: height, offset: index * height })}
          pagingEnabled
          scrollEnabled={scrolls}
          showsVerticalScrollIndicator={false}
          onScrollBeginDrag={props.onDragStart}
          onMomentumScrollEnd={({ nativeEvent }) => {
            const index = Math.round(nativeEvent.contentOffset.y / height)
            const row = data[index]
            props.onDragEnd?.()
            if (row) onPage?.(keyOf(row), index)
          }}
          onEndReached={props.onEnd}
          onEndReachedThreshold={endAt}
          refreshing={props.refreshing ?? false}
          onRefresh={props.onRefresh}
          ListEmptyComponent={props.empty}
        />
      )}
    </View>
  )
}
