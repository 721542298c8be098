import type { ReactNode } from 'react'

/** The press still reaches what was pressed. */
export interface PressOutsideProps {
  onPressOutside(): void
  children: ReactNode
}
