import { FlashList, type FlashListRef } from '@shopify/flash-list'
import { Fragment, type ReactElement, useEffect, useImperativeHandle, useRef } from 'react'
import { useWindowDimensions } from 'react-native'
import type { ListProps } from './List.types'

export type { ListHandle, ListProps } from './List.types'

export function List<T>(props: ListProps<T>): ReactElement {
  const { data, keyOf, typeOf, renderItem, header, footer, empty, testID, ref } = props
  const { endAt = 0.5, drawAhead = 1, bottomSpace = 0, visibleAt, onEnd, onVisible } = props
  const { height } = useWindowDimensions()
  const list = useRef<FlashListRef<T>>(null)
  const told = useRef('')

  useImperativeHandle(ref, () => ({
    toTop(animated) {
      list.current?.scrollToOffset({ offset: 0, animated })
    },
    toIndex(index, animated) {
      list.current?.scrollToIndex({ index, animated })?.catch(() => {})
    },
  }))

  // The package reports places in the list, so it misses that other rows came to the same places.
  // biome-ignore lint/correctness/useExhaustiveDependencies: once for each change of the data
  useEffect(() => {
    if (onVisible) list.current?.recomputeViewableItems()
  }, [data])

  return (
    <FlashList
      ref={list}
      testID={testID}
      data={data}
      keyExtractor={keyOf}
      getItemType={typeOf}
      // The key keeps what a row holds in its state from showing up in the row that takes its place.
      renderItem={({ item, index }) => (
        <Fragment key={keyOf(item)}>{renderItem(item, index)}</Fragment>
      )}
      ListHeaderComponent={header}
      ListFooterComponent={footer}
      ListEmptyComponent={empty}
      onEndReached={onEnd}
      onEndReachedThreshold={endAt}
      refreshing={props.refreshing ?? false}
      onRefresh={props.onRefresh}
      viewabilityConfig={{
        itemVisiblePercentThreshold: visibleAt?.percent ?? 60,
        minimumViewTime: visibleAt?.ms ?? 120,
      }}
      onViewableItemsChanged={
        onVisible &&
        (({ viewableItems }) => {
          const keys = viewableItems.map(({ item }) => keyOf(item))
          if (keys.join('\n') === told.current) return
          told.current = keys.join('\n')
          onVisible(keys)
        })
      }
      drawDistance={drawAhead * height}
      maintainVisibleContentPosition={{ disabled: true }}
      contentContainerStyle={{ paddingBottom: bottomSpace }}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
    />
  )
}
