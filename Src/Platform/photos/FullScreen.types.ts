import type { ReactNode } from 'react'

export interface FullScreenProps {
  visible: boolean
  /** The back button was pressed; closing is up to the caller. */
  onBack(): void
  animation?: 'fade' | 'slide' | 'none'
  transparent?: boolean
  testID?: string
  children: ReactNode
}
