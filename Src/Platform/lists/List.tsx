import {
  memo,
  type ReactElement,
  startTransition,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { RefreshControl, ScrollView, View } from 'react-native'
import type { ListProps } from './List.types'
import { ListEngine } from './listEngine'
import { type Span, spanAfterChange } from './listWindow'
import { RowBoundary } from './RowBoundary'
import { placesFor, type RowPlace } from './rowPlaces'
import { RowTurn } from './rowState'

export type { ListHandle, ListProps } from './List.types'

/** Some rows on the screen, between the room of the others. */
interface Drawn<T> {
  data: readonly T[]
  span: Span
  above: number
  below: number
  places: readonly RowPlace[]
}

const NOTHING = { data: [], span: { first: 0, end: 0 }, above: 0, below: 0, places: [] }

export function List<T>(props: ListProps<T>): ReactElement {
  const { data, keyOf, typeOf, renderItem, header, footer, empty, testID, ref } = props
  const { endAt = 0.5, drawAhead = 1, bottomSpace = 0, visibleAt, onEnd, onVisible } = props
  const list = useRef<ScrollView>(null)
  const head = useRef<View>(null)
  const scrollTop = useRef(0)

  const [engine] = useState(
    () =>
      new ListEngine<T>((forData, span, urgent) => {
        const names = engine.namesIn(span)
        const room = engine.spaceAround(span)
        const draw = () =>
          setDrawn(({ data: before, places }) => ({
            ...room,
            data: forData,
            span,
            places: placesFor(names, places, before === forData),
          }))
        if (urgent) draw()
        else startTransition(draw)
      }),
  )
  /** The same rows, as far as they are still there. */
  const follow = (before: Drawn<T>): Drawn<T> => {
    const { first } = before.span
    const keys = before.places.map(({ key }) => key)
    const span = spanAfterChange(keys, first, data, keyOf, engine.firstRows)
    const names = data
      .slice(span.first, span.end)
      .map((row) => ({ key: keyOf(row), type: typeOf?.(row) ?? '' }))
    const room =
      first === span.first && data.length === before.data.length
        ? before
        : {
            above: engine.heightOf(data.slice(0, span.first), props),
            below: engine.heightOf(data.slice(span.end), props),
          }
    const { above, below } = room
    return { data, span, above, below, places: placesFor(names, before.places, false) }
  }
  const [drawn, setDrawn] = useState<Drawn<T>>(() => follow(NOTHING))
  if (drawn.data !== data) setDrawn(follow(drawn))

  useLayoutEffect(
    () =>
      engine.attach({
        scrollTop: () => scrollTop.current,
        scrollTo: (y, animated) => list.current?.scrollTo({ y, animated }),
        measure: () => ({
          height: heightOf(list.current as unknown as View),
          rowsTop: heightOf(head.current),
        }),
      }),
    [engine],
  )
  useLayoutEffect(() => {
    engine.drawn({
      data,
      keyOf,
      typeOf,
      span: drawn.span,
      drawAhead,
      visibleAt: visibleAt ?? { percent: 60, ms: 120 },
      endAt,
      onVisible,
      onEnd,
    })
  })
  useImperativeHandle(ref, () => ({ toTop: (animated) => engine.toTop(animated) }))

  const resized = () => engine.resized()
  return (
    <ScrollView
      ref={list}
      testID={testID}
      onLayout={resized}
      onScroll={({ nativeEvent }) => {
        scrollTop.current = nativeEvent.contentOffset.y
        engine.work()
      }}
      refreshControl={
        props.onRefresh && (
          <RefreshControl refreshing={props.refreshing ?? false} onRefresh={props.onRefresh} />
        )
      }
      contentContainerStyle={{ paddingBottom: bottomSpace }}
      showsVerticalScrollIndicator={false}
      keyboardShouldPersistTaps="handled"
    >
      <View ref={head} collapsable={false} onLayout={resized}>
        {header}
      </View>
      <View style={{ height: drawn.above }} />
      {drawn.places.map(({ key, type, id, turn }, at) => (
        <Row
          key={id}
          id={key}
          type={type}
          turn={turn}
          row={data[drawn.span.first + at]}
          draw={renderItem as (row: unknown) => ReactElement}
          engine={engine as ListEngine<unknown>}
        />
      ))}
      <View style={{ height: drawn.below }} />
      {data.length === 0 && empty}
      {footer}
    </ScrollView>
  )
}

/** At once, which this toolkit does for a view beside itself. */
function heightOf(view: View | null): number {
  let measured = 0
  view?.measureLayout(view, (_left, _top, _width, height) => {
    measured = height
  })
  return measured
}

interface RowProps {
  id: string
  type: string
  turn: number
  row: unknown
  draw(row: unknown): ReactElement
  engine: ListEngine<unknown>
}

// Remembered, so that a change of one record or of the window draws no other row.
const Row = memo(function Row({ id: key, type, turn, row, draw, engine }: RowProps) {
  const view = useRef<View>(null)
  useLayoutEffect(
    () => engine.watch({ key, type, measure: () => heightOf(view.current) }),
    [engine, key, type],
  )
  return (
    <View
      ref={view}
      collapsable={false}
      onLayout={({ nativeEvent: { layout } }) =>
        engine.rowResized({ key, type, height: layout.height })
      }
    >
      <RowTurn value={turn}>
        <RowBoundary row={row}>{draw(row)}</RowBoundary>
      </RowTurn>
    </View>
  )
})
