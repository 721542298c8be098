import { useState } from 'react'

/** Counts how often a sheet was opened: as a key it lets each opening start afresh. */
export function useOpenings(visible: boolean): number {
  const [last, setLast] = useState({ visible, openings: 0 })
  if (last.visible !== visible) {
    setLast({ visible, openings: last.openings + Number(visible) })
  }
  return last.openings
}
