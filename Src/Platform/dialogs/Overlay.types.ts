import type { ComponentType, ReactNode } from 'react'

/**
 * Draws its children above everything, while they stay where they are in the React tree. While it
 * is modal, keyboards and screen readers find nothing below it.
 */
export type Overlay = ComponentType<{ isModal?: boolean; children: ReactNode }>

/** The place where overlays of its children are drawn. Each system window needs its own. */
export type OverlayRoot = ComponentType<{ children: ReactNode }>
