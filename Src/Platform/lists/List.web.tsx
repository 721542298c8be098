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

// Without a ResizeObserver all rows are rendered, not only those near the visible part.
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
  // At the top of the list new rows are shown at once: there is no scroll position to keep.
  const data = useRowsInPlace(props.data, keyOf, !engine.isBelowHeader)
  // No `onEnd` while new rows are held back: the last row shown may not be the last one loaded.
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

// Memoized, so that neither scrolling nor a change of another record re-renders a row.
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
// Each row is a flexbox, as on a phone, so that a text takes the full width and margins do not
// collapse. The list itself is not: it would lay out all rows again for each new one.
const rowStyle: CSSProperties = {
  display: 'flex',
  flexDirection: 'column',
  contain: 'layout style',
}
const spacerStyle: CSSProperties = { flexShrink: 0, overflowAnchor: 'none' }
// Without this the browser keeps the footer in view as rows are added, so page after page loads.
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
