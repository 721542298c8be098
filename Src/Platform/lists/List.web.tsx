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
import { INITIAL_ROWS, type RowRange, rangeAfterChange } from './listWindow'
import { RefreshSpinner } from './RefreshSpinner'
import { RowBoundary } from './RowBoundary'
import { RowSizes } from './rowSizes'
import { useStableRows } from './rowsInPlace'

// Without a ResizeObserver all rows are rendered, not only those near the visible part.
const canMeasure = typeof ResizeObserver !== 'undefined'

export function List<T>(props: ListProps<T>): ReactElement {
  const { keyOf, typeOf, renderItem, header, footer, empty, testID, ref } = props
  const { endAt, bottomSpace = 0, visibleAt, onVisible, onScrolled } = props
  const list = useRef<HTMLDivElement>(null)
  const headerElement = useRef<HTMLDivElement>(null)
  const topSpacer = useRef<HTMLDivElement>(null)
  const bottomSpacer = useRef<HTMLDivElement>(null)

  const [rendered, setRendered] = useState({
    data: props.data,
    range: { first: 0, end: INITIAL_ROWS },
  })
  const [engine] = useState(
    () =>
      new ListEngine<T>((newData, range, urgent) => {
        const applyRender = () => setRendered({ data: newData, range })
        if (urgent) applyRender()
        else startTransition(applyRender)
      }),
  )
  const [sizes] = useState(() => new RowSizes(engine))
  // At the top of the list new rows are shown at once: there is no scroll position to keep.
  const data = useStableRows(props.data, keyOf, !engine.isBelowHeader)
  // No `onEnd` while new rows are held back: the last row shown may not be the last one loaded.
  const onEnd = data === props.data ? props.onEnd : undefined
  const range = canMeasure
    ? rangeToRender(rendered, data, keyOf, engine.firstRows)
    : { first: 0, end: data.length }

  const reportScroll = useEffectEvent((top: number) => onScrolled?.(top))
  useLayoutEffect(() => {
    const [view, spacer] = [list.current, topSpacer.current]
    if (!canMeasure || !view || !headerElement.current || !spacer) return
    const onScroll = () => {
      engine.update()
      reportScroll(view.scrollTop)
    }
    view.addEventListener('scroll', onScroll, { passive: true })
    const unsubscribers = [
      () => view.removeEventListener('scroll', onScroll),
      sizes.observe(view),
      sizes.observe(headerElement.current),
      engine.attach({
        scrollTop: () => (view.clientHeight ? view.scrollTop : undefined),
        scrollTo: (top, animated) =>
          view.scrollTo({ top, behavior: animated ? 'smooth' : 'instant' }),
        measure: () => ({ height: view.clientHeight, rowsTop: spacer.offsetTop }),
      }),
    ]
    return () => {
      for (const unsubscribe of unsubscribers) unsubscribe()
    }
  }, [engine, sizes])
  useLayoutEffect(() => {
    engine.onRender({ data, keyOf, typeOf, range, visibleAt, endAt, onVisible, onEnd }, () => {
      const space = engine.spaceAround(range)
      if (topSpacer.current) topSpacer.current.style.height = `${space.above}px`
      if (bottomSpacer.current) bottomSpacer.current.style.height = `${space.below}px`
    })
  })
  useImperativeHandle(ref, () => ({ scrollToTop: (animated) => engine.scrollToTop(animated) }))

  return (
    <div style={frameStyle}>
      <div ref={list} style={listStyle} data-testid={testID}>
        <div ref={headerElement} style={columnStyle}>
          {header}
        </div>
        <div ref={topSpacer} style={spacerStyle} />
        {data.slice(range.first, range.end).map((row) => {
          const key = keyOf(row)
          return (
            <Row
              key={key}
              id={key}
              type={typeOf?.(row) ?? ''}
              row={row}
              render={renderItem as (row: unknown) => ReactElement}
              engine={engine as ListEngine<unknown>}
              sizes={sizes}
            />
          )
        })}
        <div ref={bottomSpacer} style={spacerStyle} />
        <div style={{ ...endStyle, paddingBottom: bottomSpace }}>
          {data.length === 0 && empty}
          {footer}
        </div>
      </div>
      {props.onRefresh && (
        <RefreshSpinner list={list} refreshing={props.refreshing} onRefresh={props.onRefresh} />
      )}
    </div>
  )
}

function rangeToRender<T>(
  lastRendered: { data: readonly T[]; range: RowRange },
  data: readonly T[],
  keyOf: (row: T) => string,
  initialCount: number,
): RowRange {
  const { first, end } = lastRendered.range
  if (lastRendered.data === data) return { first, end: Math.min(end, data.length) }
  return rangeAfterChange(
    lastRendered.data.slice(first, end).map(keyOf),
    first,
    data,
    keyOf,
    initialCount,
  )
}

interface RowProps {
  id: string
  type: string
  row: unknown
  render(row: unknown): ReactElement
  engine: ListEngine<unknown>
  sizes: RowSizes
}

// Memoized, so that neither scrolling nor a change of another record re-renders a row.
const Row = memo(function Row({ id: key, type, row, render, engine, sizes }: RowProps) {
  const element = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    const { current } = element
    if (!canMeasure || !current) return
    const view = { key, type, measure: () => current.offsetHeight }
    const unsubscribers = [engine.addRow(view), sizes.observe(current, view)]
    return () => {
      for (const unsubscribe of unsubscribers) unsubscribe()
    }
  }, [engine, sizes, key, type])
  return (
    <div ref={element} style={rowStyle}>
      <RowBoundary row={row}>{render(row)}</RowBoundary>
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
