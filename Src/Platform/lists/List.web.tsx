import {
  type CSSProperties,
  memo,
  type ReactElement,
  startTransition,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import type { ListProps } from './List.types'
import { ListEngine } from './listEngine'
import { FIRST_ROWS, type Span, spanAfterChange } from './listWindow'
import { RefreshMark } from './RefreshMark'
import { RowBoundary } from './RowBoundary'
import { RowSizes } from './rowSizes'
import { useRowsInPlace } from './rowsInPlace'

// Without a way to measure there is nothing to choose rows by.
const canMeasure = typeof ResizeObserver !== 'undefined'

export function List<T>(props: ListProps<T>): ReactElement {
  const { keyOf, typeOf, renderItem, header, footer, empty, testID, ref } = props
  const { endAt, bottomSpace = 0, visibleAt, onVisible, onScrolled } = props
  const list = useRef<HTMLDivElement>(null)
  const head = useRef<HTMLDivElement>(null)
  const above = useRef<HTMLDivElement>(null)
  const below = useRef<HTMLDivElement>(null)

  const [drawn, setDrawn] = useState({
    data: props.data,
    span: { first: 0, end: FIRST_ROWS },
  })
  const [engine] = useState(
    () =>
      new ListEngine<T>((forData, span, urgent) => {
        const draw = () => setDrawn({ data: forData, span })
        if (urgent) draw()
        else startTransition(draw)
      }),
  )
  const [sizes] = useState(() => new RowSizes(engine))
  // Who is at the top sees new rows at once.
  const data = useRowsInPlace(props.data, keyOf, !engine.isBelowHeader)
  // Where rows wait, the list's end is not that of what was loaded.
  const onEnd = data === props.data ? props.onEnd : undefined
  const span = canMeasure
    ? spanOf(drawn, data, keyOf, engine.firstRows)
    : { first: 0, end: data.length }

  const tellTop = useEffectEvent((top: number) => onScrolled?.(top))
  useLayoutEffect(() => {
    const [view, start] = [list.current, above.current]
    if (!canMeasure || !view || !head.current || !start) return
    const scrolled = () => {
      engine.work()
      tellTop(view.scrollTop)
    }
    view.addEventListener('scroll', scrolled, { passive: true })
    const ends = [
      () => view.removeEventListener('scroll', scrolled),
      sizes.watch(view),
      sizes.watch(head.current),
      engine.attach({
        scrollTop: () => (view.clientHeight ? view.scrollTop : undefined),
        scrollTo: (top, animated) =>
          view.scrollTo({ top, behavior: animated ? 'smooth' : 'instant' }),
        measure: () => ({ height: view.clientHeight, rowsTop: start.offsetTop }),
      }),
    ]
    return () => {
      for (const end of ends) end()
    }
  }, [engine, sizes])
  useLayoutEffect(() => {
    engine.drawn({ data, keyOf, typeOf, span, visibleAt, endAt, onVisible, onEnd }, () => {
      const room = engine.spaceAround(span)
      if (above.current) above.current.style.height = `${room.above}px`
      if (below.current) below.current.style.height = `${room.below}px`
    })
  })
  useImperativeHandle(ref, () => ({ toTop: (animated) => engine.toTop(animated) }))

  return (
    <div style={frameStyle}>
      <div ref={list} style={listStyle} data-testid={testID}>
        <div ref={head} style={columnStyle}>
          {header}
        </div>
        <div ref={above} style={spacerStyle} />
        {data.slice(span.first, span.end).map((row) => {
          const key = keyOf(row)
          return (
            <Row
              key={key}
              id={key}
              type={typeOf?.(row) ?? ''}
              row={row}
              draw={renderItem as (row: unknown) => ReactElement}
              engine={engine as ListEngine<unknown>}
              sizes={sizes}
            />
          )
        })}
        <div ref={below} style={spacerStyle} />
        <div style={{ ...endStyle, paddingBottom: bottomSpace }}>
          {data.length === 0 && empty}
          {footer}
        </div>
      </div>
      {props.onRefresh && (
        <RefreshMark list={list} refreshing={props.refreshing} onRefresh={props.onRefresh} />
      )}
    </div>
  )
}

function spanOf<T>(
  drawn: { data: readonly T[]; span: Span },
  data: readonly T[],
  keyOf: (row: T) => string,
  afresh: number,
): Span {
  const { first, end } = drawn.span
  if (drawn.data === data) return { first, end: Math.min(end, data.length) }
  return spanAfterChange(drawn.data.slice(first, end).map(keyOf), first, data, keyOf, afresh)
}

interface RowProps {
  id: string
  type: string
  row: unknown
  draw(row: unknown): ReactElement
  engine: ListEngine<unknown>
  sizes: RowSizes
}

// Remembered, so that a change of one record or of the window draws no other row.
const Row = memo(function Row({ id: key, type, row, draw, engine, sizes }: RowProps) {
  const element = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const { current } = element
    if (!canMeasure || !current) return
    const view = { key, type, measure: () => current.offsetHeight }
    const ends = [engine.watch(view), sizes.watch(current, view)]
    return () => {
      for (const end of ends) end()
    }
  }, [engine, sizes, key, type])
  return (
    <div ref={element} style={rowStyle}>
      <RowBoundary row={row}>{draw(row)}</RowBoundary>
    </div>
  )
})

const columnStyle: CSSProperties = { display: 'flex', flexDirection: 'column', flexShrink: 0 }
// The rows stand as plain blocks: in a column of flexible boxes all would be measured again for each
// new one. Inside it is a column as on a phone, where a text can be a row and margins add up.
const rowStyle: CSSProperties = {
  display: 'flex',
  flexDirection: 'column',
  contain: 'layout style',
}
const spacerStyle: CSSProperties = { flexShrink: 0, overflowAnchor: 'none' }
// The browser would keep the footer in view, and the next pages would follow by themselves.
const endStyle: CSSProperties = { ...columnStyle, overflowAnchor: 'none' }
const frameStyle: CSSProperties = {
  ...columnStyle,
  position: 'relative',
  flex: 1,
  minHeight: 0,
  overflow: 'hidden',
}
const listStyle: CSSProperties = {
  position: 'relative',
  flex: 1,
  minHeight: 0,
  overflowX: 'hidden',
  overflowY: 'auto',
  overscrollBehaviorY: 'contain',
  scrollbarWidth: 'none',
}
