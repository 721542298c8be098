import type { StatusBarProps } from './StatusBar.types'

/** A browser has none. */
export function StatusBar(_: StatusBarProps) {
  return null
}
