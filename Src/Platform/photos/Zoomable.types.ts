import type { ReactNode } from 'react'

/** Two fingers zoom, a double tap zooms in or out, and one finger moves what is zoomed in. */
export interface ZoomableProps {
  /** Default: 1. */
  min?: number
  /** Default: 5. */
  max?: number
  /** `true`: it is zoomed in, and handles all drags itself. `false`: it is back at normal size. */
  onZoomed?(on: boolean): void
  children: ReactNode
}
