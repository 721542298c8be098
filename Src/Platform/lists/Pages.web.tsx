import {
  type CSSProperties,
  memo,
  type ReactElement,
  startTransition,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'
import { PageTracker } from './currentPage'
import type { PagesProps } from './Pages.types'
import { RefreshSpinner } from './RefreshSpinner'

export type { PagesHandle, PagesProps } from './Pages.types'

export function Pages<T>(props: PagesProps<T>): ReactElement {
  const { data, keyOf, renderPage, renderAhead = 2, endAt = 2, canScroll = true, ref } = props
  const list = useRef<HTMLDivElement>(null)
  const [renderedIndex, setRenderedIndex] = useState(0)
  const [tracker] = useState(() => new PageTracker())
  const keys = data.map(keyOf)
  const latest = useRef({ keys, index: 0 })
  const isScrolling = useRef(false)

  const reportPosition = useEffectEvent(() => {
    const view = list.current
    if (!view?.clientHeight) return
    const position = view.scrollTop / view.clientHeight
    const index = Math.min(Math.max(0, Math.round(position)), Math.max(0, data.length - 1))
    latest.current = { keys: latest.current.keys, index }
    // Rendering a page takes several frames, so it waits until scrolling ends, unless the page that
    // the person may reach next is missing.
    const hasNext = index >= renderedIndex && index < renderedIndex + renderAhead
    if (!isScrolling.current || !hasNext) startTransition(() => setRenderedIndex(index))
    tracker.update(
      {
        keys: latest.current.keys,
        onPage: props.onPage,
        onHalfVisible: props.onHalfVisible,
        onEnd: props.onEnd,
        maxPagesLeft: endAt,
      },
      position,
    )
  })

  useLayoutEffect(() => {
    const { keys: previousKeys, index } = latest.current
    if (sameKeys(previousKeys, keys)) return
    const newIndex = keys.indexOf(previousKeys[index] ?? '')
    latest.current = { keys, index: newIndex < 0 ? index : newIndex }
    if (newIndex >= 0 && newIndex !== index) scrollToPage(list.current, newIndex, 'instant')
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: new data may bring the end into view
  useEffect(() => reportPosition(), [data])
  useEffect(() => () => tracker.stop(), [tracker])

  const isDragging = useRef(false)
  const reportDragStart = useEffectEvent(() => {
    if (isDragging.current) return
    isDragging.current = true
    props.onDragStart?.()
  })
  const reportDragEnd = useEffectEvent(() => {
    if (!isDragging.current) return
    isDragging.current = false
    props.onDragEnd?.()
  })
  useEffect(() => {
    const view = list.current
    if (!view) return
    const controller = new AbortController()
    const options = { passive: true, signal: controller.signal }
    let isUserScroll = false
    const markUserScroll = () => {
      isUserScroll = true
    }
    for (const type of ['touchmove', 'wheel', 'keydown'])
      view.addEventListener(type, markUserScroll, options)
    const onScroll = () => {
      isScrolling.current = true
      if (isUserScroll) reportDragStart()
      reportPosition()
    }
    const onScrollEnd = () => {
      isScrolling.current = false
      isUserScroll = false
      reportDragEnd()
      reportPosition()
    }
    view.addEventListener('scroll', onScroll, options)
    view.addEventListener('scrollend', onScrollEnd, options)
    // A new height leaves the scroll position between two pages: back to the current one.
    const resizeObserver = new ResizeObserver(() => {
      scrollToPage(view, latest.current.index, 'instant')
      reportPosition()
    })
    resizeObserver.observe(view)
    return () => {
      controller.abort()
      resizeObserver.disconnect()
    }
  }, [])

  useImperativeHandle(ref, () => ({
    scrollToIndex: (index, animated) =>
      scrollToPage(list.current, index, animated ? 'smooth' : 'instant'),
  }))

  return (
    <div style={frameStyle} data-testid={props.testID}>
      <div
        ref={list}
        // Focusable, so that the arrow keys scroll the pages.
        tabIndex={0}
        style={{ ...listStyle, overflowY: canScroll ? 'auto' : 'hidden' }}
      >
        {data.map((row, index) => (
          <section key={keys[index]} style={pageStyle}>
            {index >= renderedIndex - 1 && index <= renderedIndex + renderAhead && (
              <Page row={row} index={index} render={renderPage as RenderPage} />
            )}
          </section>
        ))}
        {data.length === 0 && <section style={pageStyle}>{props.empty}</section>}
        {props.footer && <div style={footerStyle}>{props.footer}</div>}
      </div>
      {props.onRefresh && (
        <RefreshSpinner list={list} refreshing={props.refreshing} onRefresh={props.onRefresh} />
      )}
    </div>
  )
}

type RenderPage = (row: unknown, index: number) => ReactElement

const Page = memo(function Page(props: { row: unknown; index: number; render: RenderPage }) {
  return props.render(props.row, props.index)
})

function scrollToPage(view: HTMLElement | null, index: number, behavior: ScrollBehavior) {
  view?.scrollTo({ top: index * view.clientHeight, behavior })
}

function sameKeys(a: readonly string[], b: readonly string[]): boolean {
  return a.length === b.length && a.every((key, i) => key === b[i])
}

const columnStyle: CSSProperties = { display: 'flex', flexDirection: 'column', flexShrink: 0 }
const frameStyle: CSSProperties = {
  ...columnStyle,
  position: 'relative',
  flex: 1,
  minHeight: 0,
  overflow: 'hidden',
}
const listStyle: CSSProperties = {
  flex: 1,
  minHeight: 0,
  overflowX: 'hidden',
  overscrollBehaviorY: 'contain',
  // Off, as the layout effect above already keeps the page in view when others are added.
  overflowAnchor: 'none',
  scrollSnapType: 'y mandatory',
  scrollbarWidth: 'none',
  outline: 'none',
}
// Without a snap position of its own the footer scrolls out of view again.
const footerStyle: CSSProperties = { ...columnStyle, scrollSnapAlign: 'end' }
const pageStyle: CSSProperties = {
  ...columnStyle,
  height: '100%',
  overflow: 'hidden',
  scrollSnapAlign: 'start',
  scrollSnapStop: 'always',
}
