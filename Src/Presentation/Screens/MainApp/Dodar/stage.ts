import { createContext, use, useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'
import type { FeelEntry } from '@/Services/Dodar/videoPosts'

export type VideoSheet = 'share' | 'menu'

/** What a swipe changes. */
interface Scene {
  /** The video that fills most of the view. */
  inView?: string
  /** The keys of the videos that have a player. Empty while the screen is away. */
  players: readonly string[]
  /** The one video that the person has paused. */
  manuallyPausedPostId?: string
  /** The person moves the pages. */
  isPagingGestureActive: boolean
  /** The person pays for what is loaded and not watched. */
  isDataPaid: boolean
  /** Width over height of a card, once one was laid out. */
  cardShape?: number
}

/** Outside React, so that a swipe draws only what it changes, and at once. */
export function createScene() {
  let scene: Scene = { players: [], isPagingGestureActive: false, isDataPaid: true }
  const listeners = createListeners()
  return {
    read: () => scene,
    change(part: Partial<Scene>) {
      scene = { ...scene, ...part }
      listeners.notify()
    },
    subscribe: listeners.add,
  }
}

/** What the cards of the pager have in common. */
export interface Stage {
  scene: ReturnType<typeof createScene>
  openSheet(sheet: VideoSheet, post: FeelEntry): void
  /** Whether its player has a picture by now. */
  onShowing(key: string, isShowing: boolean): void
  /** It cannot be played. */
  onVideoUnavailable(key: string): void
}

export const StageContext = createContext<Stage>({
  scene: createScene(),
  openSheet() {},
  onShowing() {},
  onVideoUnavailable() {},
})

export const useStage = (): Stage => use(StageContext)

/** One thing about the scene; only its changes draw the component again. */
export function useScene<T extends string | number | boolean | undefined>(
  select: (scene: Scene) => T,
): T {
  const { subscribe, read } = useStage().scene
  return useSyncExternalStore(subscribe, () => select(read()))
}
