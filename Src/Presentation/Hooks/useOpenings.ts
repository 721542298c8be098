import { useState } from 'react'

/** Counts how often a sheet was opened. Used as its `key`, it resets the sheet at each opening. */
export function useOpenings(visible: boolean): number {
  const [last, setLast] = useState({ visible, openings: 0 })
  if (last.visible !== visible) {
    setLast({ visible, openings: last.openings + Number(visible) })
  }
  return last.openings
}
