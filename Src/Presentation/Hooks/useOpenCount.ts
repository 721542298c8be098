import { useState } from 'react'

/** Counts how often a sheet was opened. Used as its `key`, it resets the sheet at each opening. */
export function useOpenCount(visible: boolean): number {
  const [previous, setPrevious] = useState({ visible, count: 0 })
  if (previous.visible !== visible) {
    setPrevious({ visible, count: previous.count + Number(visible) })
  }
  return previous.count
}
