import type { ComponentType, ReactNode } from 'react'

export interface TabScreenKind {
  /** Around the screens of all tabs. */
  TabScreens: ComponentType<{ children: ReactNode }>
  /** Keeps what it shows, also where a list is scrolled to, while another tab is in front. */
  TabScreen: ComponentType<{ isInFront: boolean; colour: string; children: ReactNode }>
}
