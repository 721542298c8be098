import type { ReactNode } from 'react'

/** Two fingers zoom, one moves what is zoomed, a double tap goes in and out. */
export interface ZoomableProps {
  /** 1 when absent. */
  min?: number
  /** 5 when absent. */
  max?: number
  /** While it is zoomed, drags are its own. */
  onZoomed?(on: boolean): void
  children: ReactNode
}
