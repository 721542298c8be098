import {
  type CSSProperties,
  memo,
  type ReactElement,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useRef,
  useState,
} from 'react'
import { useStableRows } from './rowsInPlace'
import type { ThreadProps } from './Thread.types'

export type { ThreadHandle, ThreadProps } from './Thread.types'

const NEWEST_DISTANCE = 40

/**
 * With `column-reverse` the list starts at its end and stays there. Further up, the browser keeps
 * the scroll position while rows are added or grow above or below.
 */
export function Thread<T>(props: ThreadProps<T>): ReactElement {
  const { keyOf, renderItem, endAt = 0.5, ref } = props
  const list = useRef<HTMLDivElement>(null)
  const rows = useRef<HTMLDivElement>(null)
  const [isAtNewest, setAtNewest] = useState(true)
  const data = useStableRows(props.data, keyOf, isAtNewest)
  const endReportedFor = useRef<readonly T[]>(undefined)

  // With `column-reverse`, `scrollTop` is 0 at the bottom and negative above it.
  const reportPosition = useEffectEvent(() => {
    const view = list.current
    // Covered by another screen, the list has no height, and a `scrollTop` of 0 says nothing.
    if (!view?.clientHeight) return
    const isNear = view.scrollTop > -NEWEST_DISTANCE
    if (isNear !== isAtNewest) {
      setAtNewest(isNear)
      props.onAtNewest?.(isNear)
    }
    const distanceToTop = view.scrollHeight - view.clientHeight + view.scrollTop
    if (
      data.length === 0 ||
      endReportedFor.current === data ||
      distanceToTop > endAt * view.clientHeight
    )
      return
    endReportedFor.current = data
    props.onEnd?.()
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: new data may bring the end into view
  useEffect(() => reportPosition(), [data])

  const reportDrag = useEffectEvent(() => props.onDragStart?.())
  useEffect(() => {
    const view = list.current
    if (!view) return
    const controller = new AbortController()
    const options = { passive: true, signal: controller.signal }
    view.addEventListener('scroll', () => reportPosition(), options)
    for (const type of ['touchmove', 'wheel'])
      view.addEventListener(type, () => reportDrag(), options)
    return () => controller.abort()
  }, [])

  useImperativeHandle(ref, () => ({
    scrollToNewest(animated) {
      list.current?.scrollTo({ top: 0, behavior: animated ? 'smooth' : 'instant' })
    },
    scrollToIndex(index, animated) {
      const row = rows.current?.children[data.length - 1 - index]
      row?.scrollIntoView({ block: 'center', behavior: animated ? 'smooth' : 'instant' })
    },
  }))

  return (
    <div ref={list} tabIndex={0} data-testid={props.testID} style={listStyle}>
      <div style={columnStyle}>
        {props.top}
        {data.length === 0 && props.empty}
        {/* Oldest first, as they are read from the top down, also by screen readers. */}
        <div ref={rows} style={blockStyle}>
          {data
            .map((row, index) => (
              <Row key={keyOf(row)} row={row} index={index} render={renderItem as RenderRow} />
            ))
            .reverse()}
        </div>
        {props.bottom}
      </div>
    </div>
  )
}

type RenderRow = (row: unknown, index: number) => ReactElement

// Memoized, so that a change of one record re-renders no other row.
const Row = memo(function Row(props: { row: unknown; index: number; render: RenderRow }) {
  return <div style={rowStyle}>{props.render(props.row, props.index)}</div>
})

const columnStyle: CSSProperties = { display: 'flex', flexDirection: 'column', flexShrink: 0 }
// No flexbox: it would lay out all rows again for each new one.
const blockStyle: CSSProperties = { flexShrink: 0 }
const rowStyle: CSSProperties = { ...columnStyle, contain: 'layout style' }
const listStyle: CSSProperties = {
  display: 'flex',
  flexDirection: 'column-reverse',
  flex: 1,
  minHeight: 0,
  overflowX: 'hidden',
  overflowY: 'auto',
  overscrollBehaviorY: 'contain',
  scrollbarWidth: 'none',
  outline: 'none',
}
