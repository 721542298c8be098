import type { ComponentType, ReactElement } from 'react'

/** Around a list that scrolls: it leaves pinches to the pictures in it. */
export type ZoomGround = ComponentType<{ children: ReactElement }>
