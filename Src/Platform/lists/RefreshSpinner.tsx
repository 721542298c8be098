import { type CSSProperties, type RefObject, useEffect, useEffectEvent, useRef } from 'react'
import { usePlatformTheme } from '../look/look'
import { REFRESH_DISTANCE, watchPull } from './pull'

interface RefreshSpinnerProps {
  list: RefObject<HTMLElement | null>
  refreshing?: boolean
  onRefresh(): void
}

/** The browser's spinner for "pull to refresh". It follows the finger without a re-render. */
export function RefreshSpinner({ list, refreshing = false, onRefresh }: RefreshSpinnerProps) {
  const { colours } = usePlatformTheme()
  const spinner = useRef<HTMLDivElement>(null)
  const ring = useRef<SVGSVGElement>(null)

  const onPull = useEffectEvent((distance: number) => {
    if (!refreshing) moveSpinner(spinner.current, ring.current, distance)
  })
  const onRelease = useEffectEvent((isFarEnough: boolean) => {
    if (refreshing) return
    toggleSpinner(spinner.current, false)
    if (isFarEnough) onRefresh()
  })
  useEffect(() => {
    if (list.current) return watchPull(list.current, { onPull, onRelease })
  }, [list])

  useEffect(() => {
    toggleSpinner(spinner.current, refreshing)
    if (!refreshing) return
    const rotation = ring.current?.animate?.([{ rotate: '0deg' }, { rotate: '360deg' }], {
      duration: 850,
      iterations: Number.POSITIVE_INFINITY,
    })
    return () => rotation?.cancel()
  }, [refreshing])

  return (
    <div
      ref={spinner}
      role="progressbar"
      aria-hidden={!refreshing}
      style={{
        ...spinnerStyle,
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

const HIDDEN_TOP = -48
const SHOWN_TOP = 16

function moveSpinner(spinner: HTMLElement | null, ring: SVGSVGElement | null, distance: number) {
  if (!spinner || !ring) return
  const progress = Math.min(1, distance / REFRESH_DISTANCE)
  const overshoot = Math.max(0, distance - REFRESH_DISTANCE)
  const top =
    HIDDEN_TOP + progress * (SHOWN_TOP - HIDDEN_TOP) + 40 * (1 - Math.exp(-overshoot / 80))
  spinner.style.transition = 'none'
  spinner.style.visibility = distance > 0 ? 'visible' : 'hidden'
  spinner.style.transform = `translateY(${top}px)`
  ring.style.transform = `rotate(${distance * 3}deg)`
  ring.style.opacity = `${0.3 + 0.7 * progress ** 3}`
}

function toggleSpinner(spinner: HTMLElement | null, refreshing: boolean) {
  if (!spinner) return
  spinner.style.transition = 'transform 200ms ease-out, visibility 200ms'
  spinner.style.visibility = refreshing ? 'visible' : 'hidden'
  spinner.style.transform = `translateY(${refreshing ? SHOWN_TOP : HIDDEN_TOP}px)`
  const ring = spinner.firstElementChild as SVGSVGElement | null
  if (ring && refreshing) ring.style.opacity = '1'
}

const spinnerStyle: CSSProperties = {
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
  transform: `translateY(${HIDDEN_TOP}px)`,
  pointerEvents: 'none',
}
