import type { StatusBarProps } from './StatusBar.types'

/** Renders nothing, as a browser has no status bar. */
export function StatusBar(_: StatusBarProps) {
  return null
}
