import type { ComponentType, ReactNode } from 'react'

export interface TabScreenComponents {
  /** The container for the screens of all tabs. */
  TabScreens: ComponentType<{ children: ReactNode }>
  /** Keeps its state and the scroll positions of its lists while another tab is in front. */
  TabScreen: ComponentType<{ isInFront: boolean; colour: string; children: ReactNode }>
}
