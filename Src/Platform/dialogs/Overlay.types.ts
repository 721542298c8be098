import type { ComponentType, ReactNode } from 'react'

/**
 * Renders its children through a portal, above the content of the nearest `OverlayRoot`. While it
 * is modal, screen readers cannot reach that content.
 */
export type Overlay = ComponentType<{ isModal?: boolean; children: ReactNode }>

/** Hosts the overlays that its children open. Each `Modal` of React Native needs its own. */
export type OverlayRoot = ComponentType<{ children: ReactNode }>
