import { createContext, use } from 'react'
import type { Player } from '@/Presentation/Components/Player/player'
import type { VideoPost } from '@/Services/Dodar/videoPosts'

export type VideoSheet = 'share' | 'menu'

/** What the cards of the pager have in common. */
export interface Stage {
  /** The keys of the videos that have a player; the first is in view. Empty while the screen is away. */
  players: string[]
  /** The one video that the person has paused. */
  paused?: string
  setPaused(key?: string): void
  openSheet(sheet: VideoSheet, post: VideoPost): void
  /** The players by the keys of their videos, for what cannot wait until something is drawn. */
  playing: Map<string, Player>
  /** Whether its player has a picture by now. */
  onShowing(key: string, isShowing: boolean): void
  /** It cannot be played. */
  onGone(key: string): void
}

export const StageContext = createContext<Stage>({
  players: [],
  playing: new Map(),
  setPaused() {},
  openSheet() {},
  onShowing() {},
  onGone() {},
})

export const useStage = (): Stage => use(StageContext)

/** Whether the pages are being moved. Apart, so that a swipe draws no card again. */
export const MovingContext = createContext(false)
