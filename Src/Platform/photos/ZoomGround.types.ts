import type { ComponentType, ReactElement } from 'react'

/** Wraps a scrolling list, so that the pictures in it can be zoomed with two fingers. */
export type ZoomGround = ComponentType<{ children: ReactElement }>
