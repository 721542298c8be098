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
import { CurrentPage } from './currentPage'
import type { PagesProps } from './Pages.types'
import { RefreshMark } from './RefreshMark'

export type { PagesHandle, PagesProps } from './Pages.types'

export function Pages<T>(props: PagesProps<T>): ReactElement {
  const { data, keyOf, renderPage, drawAhead = 2, endAt = 2, scrolls = true, ref } = props
  const list = useRef<HTMLDivElement>(null)
  const [shown, setShown] = useState(0)
  const [current] = useState(() => new CurrentPage())
  const keys = data.map(keyOf)
  const before = useRef({ keys, shown: 0 })
  const moving = useRef(false)

  const follow = useEffectEvent(() => {
    const view = list.current
    if (!view?.clientHeight) return
    const place = view.scrollTop / view.clientHeight
    const index = Math.min(Math.max(0, Math.round(place)), Math.max(0, data.length - 1))
    before.current = { keys: before.current.keys, shown: index }
    // Rendering a page takes several frames, so it waits until scrolling ends, unless the page that
    // the person may reach next is missing.
    const hasNext = index >= shown && index < shown + drawAhead
    if (!moving.current || !hasNext) startTransition(() => setShown(index))
    current.update(
      {
        keys: before.current.keys,
        onPage: props.onPage,
        onNear: props.onNear,
        onEnd: props.onEnd,
        endAt,
      },
      place,
    )
  })

  useLayoutEffect(() => {
    const { keys: earlier, shown: index } = before.current
    if (sameKeys(earlier, keys)) return
    const kept = keys.indexOf(earlier[index] ?? '')
    before.current = { keys, shown: kept < 0 ? index : kept }
    if (kept >= 0 && kept !== index) jump(list.current, kept, 'instant')
  })
  // biome-ignore lint/correctness/useExhaustiveDependencies: new data may bring the end into view
  useEffect(() => follow(), [data])
  useEffect(() => () => current.end(), [current])

  const dragging = useRef(false)
  const dragStarted = useEffectEvent(() => {
    if (dragging.current) return
    dragging.current = true
    props.onDragStart?.()
  })
  const stopped = useEffectEvent(() => {
    if (!dragging.current) return
    dragging.current = false
    props.onDragEnd?.()
  })
  useEffect(() => {
    const view = list.current
    if (!view) return
    const end = new AbortController()
    const options = { passive: true, signal: end.signal }
    let byPerson = false
    const person = () => {
      byPerson = true
    }
    for (const type of ['touchmove', 'wheel', 'keydown'])
      view.addEventListener(type, person, options)
    const scrolled = () => {
      moving.current = true
      if (byPerson) dragStarted()
      follow()
    }
    const ended = () => {
      moving.current = false
      byPerson = false
      stopped()
      follow()
    }
    view.addEventListener('scroll', scrolled, options)
    view.addEventListener('scrollend', ended, options)
    // A new height leaves the scroll position between two pages: back to the current one.
    const sizes = new ResizeObserver(() => {
      jump(view, before.current.shown, 'instant')
      follow()
    })
    sizes.observe(view)
    return () => {
      end.abort()
      sizes.disconnect()
    }
  }, [])

  useImperativeHandle(ref, () => ({
    toIndex: (index, animated) => jump(list.current, index, animated ? 'smooth' : 'instant'),
  }))

  return (
    <div style={frameStyle} data-testid={props.testID}>
      <div
        ref={list}
        // Focusable, so that the arrow keys scroll the pages.
        tabIndex={0}
        style={{ ...listStyle, overflowY: scrolls ? 'auto' : 'hidden' }}
      >
        {data.map((row, index) => (
          <section key={keys[index]} style={pageStyle}>
            {index >= shown - 1 && index <= shown + drawAhead && (
              <Page row={row} index={index} draw={renderPage as DrawPage} />
            )}
          </section>
        ))}
        {data.length === 0 && <section style={pageStyle}>{props.empty}</section>}
        {props.footer && <div style={footerStyle}>{props.footer}</div>}
      </div>
      {props.onRefresh && (
        <RefreshMark list={list} refreshing={props.refreshing} onRefresh={props.onRefresh} />
      )}
    </div>
  )
}

type DrawPage = (row: unknown, index: number) => ReactElement

const Page = memo(function Page(page: { row: unknown; index: number; draw: DrawPage }) {
  return page.draw(page.row, page.index)
})

function jump(view: HTMLElement | null, index: number, behavior: ScrollBehavior) {
  view?.scrollTo({ top: index * view.clientHeight, behavior })
}

function sameKeys(some: readonly string[], others: readonly string[]): boolean {
  return some.length === others.length && some.every((key, at) => key === others[at])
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
