import { type CSSProperties, type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { usePlatformTheme } from '../look/look'
import { REFRESH_AT, watchPull } from './pull'

interface RefreshMarkProps {
  list: RefObject<HTMLElement | null>
  refreshing?: boolean
  onRefresh(): void
}

/** The browser's spinner for "pull to refresh". It follows the finger without a re-render. */
export function RefreshMark({ list, refreshing = false, onRefresh }: RefreshMarkProps) {
  const { colours } = usePlatformTheme()
  const mark = useRef<HTMLDivElement>(null)
  const ring = useRef<SVGSVGElement>(null)

  const pulled = useEffectEvent((distance: number) => {
    if (!refreshing) place(mark.current, ring.current, distance)
  })
  const released = useEffectEvent((enough: boolean) => {
    if (refreshing) return
    settle(mark.current, false)
    if (enough) onRefresh()
  })
  useEffect(() => {
    if (list.current) return watchPull(list.current, { pulled, released })
  }, [list])

  useEffect(() => {
    settle(mark.current, refreshing)
    if (!refreshing) return
    const turning = ring.current?.animate?.([{ rotate: '0deg' }, { rotate: '360deg' }], {
      duration: 850,
      iterations: Number.POSITIVE_INFINITY,
    })
    return () => turning?.cancel()
  }, [refreshing])

  return (
    <div
      ref={mark}
      role="progressbar"
      aria-hidden={!refreshing}
      style={{
        ...markStyle,
        background: colours.card,
        visibility: refreshing ? 'visible' : 'hidden',
      }}
    >
      <svg ref={ring} width={22} height={22} viewBox="0 0 22 22" aria-hidden>
        <circle
          cx={11}
          cy={11}
          r={8.5}
          fill="none"
          stroke={colours.accent}
          strokeWidth={2.5}
          strokeLinecap="round"
          strokeDasharray="38 54"
        />
      </svg>
    </div>
  )
}

const HIDDEN = -48
const RESTING = 16

function place(mark: HTMLElement | null, ring: SVGSVGElement | null, distance: number) {
  if (!mark || !ring) return
  const share = Math.min(1, distance / REFRESH_AT)
  const beyond = Math.max(0, distance - REFRESH_AT)
  const top = HIDDEN + share * (RESTING - HIDDEN) + 40 * (1 - Math.exp(-beyond / 80))
  mark.style.transition = 'none'
  mark.style.visibility = distance > 0 ? 'visible' : 'hidden'
  mark.style.transform = `translateY(${top}px)`
  ring.style.transform = `rotate(${distance * 3}deg)`
  ring.style.opacity = `${0.3 + 0.7 * share ** 3}`
}

function settle(mark: HTMLElement | null, refreshing: boolean) {
  if (!mark) return
  mark.style.transition = 'transform 200ms ease-out, visibility 200ms'
  mark.style.visibility = refreshing ? 'visible' : 'hidden'
  mark.style.transform = `translateY(${refreshing ? RESTING : HIDDEN}px)`
  const ring = mark.firstElementChild as SVGSVGElement | null
  if (ring && refreshing) ring.style.opacity = '1'
}

const markStyle: CSSProperties = {
  position: 'absolute',
  top: 0,
  left: '50%',
  width: 40,
  height: 40,
  marginLeft: -20,
  borderRadius: 20,
  boxShadow: '0 2px 10px rgba(0, 0, 0, 0.22)',
  display: 'flex',
  alignItems: 'center',
  justifyContent: 'center',
  transform: `translateY(${HIDDEN}px)`,
  pointerEvents: 'none',
}
