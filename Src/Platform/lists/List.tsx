import { FlashList, type FlashListRef } from '@shopify/flash-list'
import {
  createContext,
  type ReactElement,
  use,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { useWindowDimensions } from 'react-native'
import type { ListProps } from './List.types'
import { RowBoundary } from './RowBoundary'
import { RowTurn } from './rowState'
import { shareInView, VisibleRows } from './visibleRows'
import { WithoutRows } from './WithoutRows'

export type { ListHandle, ListProps } from './List.types'

export function List<T>(props: ListProps<T>): ReactElement {
  const { data, keyOf, typeOf, renderItem, header, footer, empty, testID, ref } = props
  const { endAt = 0.5, drawAhead = 1, bottomSpace = 0, visibleAt, onEnd, onVisible } = props
  const { height } = useWindowDimensions()
  // What lies out of view waits until the rows in view can be seen.
  const [mayDrawAhead, setMayDrawAhead] = useState(false)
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
    <Rows value={data}>
      <FlashList
        ref={list}
        testID={testID}
        data={data}
        keyExtractor={keyOf}
        getItemType={typeOf}
        renderItem={({ item, index }) => (
          <Place id={keyOf(item)} row={item}>
            {renderItem(item, index)}
          </Place>
        )}
        ListHeaderComponent={header}
        ListFooterComponent={footer}
        ListEmptyComponent={<WithoutRows>{empty}</WithoutRows>}
        onEndReached={onEnd}
        onEndReachedThreshold={endAt}
        refreshing={props.refreshing ?? false}
        onRefresh={props.onRefresh}
        onScroll={tellVisible}
        onCommitLayoutEffect={tellVisible}
        onLoad={() => setMayDrawAhead(true)}
        drawDistance={mayDrawAhead ? drawAhead * height : 0}
        maintainVisibleContentPosition={{ disabled: true }}
        contentContainerStyle={{ paddingBottom: bottomSpace }}
        showsVerticalScrollIndicator={false}
        keyboardShouldPersistTaps="handled"
      />
    </Rows>
  )
}

const Rows = createContext<readonly unknown[]>([])

interface PlaceProps {
  id: string
  row: unknown
  children: ReactElement
}

/** Where the list draws one row after the other. */
function Place({ id, row, children }: PlaceProps) {
  const rows = use(Rows)
  const [shown, show] = useState({ id, rows, turn: 0, life: 0 })
  if (shown.id !== id || shown.rows !== rows) {
    const isOther = shown.id !== id
    // Other rows can take this place under a finger, whose press is not meant for them.
    const isSudden = isOther && shown.rows !== rows
    show({
      id,
      rows,
      turn: shown.turn + (isOther ? 1 : 0),
      life: shown.life + (isSudden ? 1 : 0),
    })
  }
  return (
    <RowTurn key={shown.life} value={shown.turn}>
      <RowBoundary row={row}>{children}</RowBoundary>
    </RowTurn>
  )
}
