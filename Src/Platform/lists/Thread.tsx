import { type ReactElement, useImperativeHandle, useRef } from 'react'
import { FlatList } from 'react-native'
import type { ThreadProps } from './Thread.types'

export type { ThreadHandle, ThreadProps } from './Thread.types'

export function Thread<T>(props: ThreadProps<T>): ReactElement {
  const { data, keyOf, renderItem, endAt = 0.5, ref } = props
  const list = useRef<FlatList<T>>(null)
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
      ref={list}
      testID={props.testID}
      inverted
      data={data}
      keyExtractor={keyOf}
      renderItem={({ item, index }) => renderItem(item, index)}
      ListHeaderComponent={props.bottom}
      ListFooterComponent={props.top}
      ListEmptyComponent={props.empty}
      onEndReached={props.onEnd}
      onEndReachedThreshold={endAt}
      onScrollBeginDrag={props.onDragStart}
      keyboardShouldPersistTaps="handled"
      showsVerticalScrollIndicator={false}
    />
  )
}
