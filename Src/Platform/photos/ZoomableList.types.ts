import type { ComponentType, ReactElement } from 'react'

/** Wraps a scrolling list, so that the pictures in it can be zoomed with two fingers. */
export type ZoomableList = ComponentType<{ children: ReactElement }>
