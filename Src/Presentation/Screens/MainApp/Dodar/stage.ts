import { createContext, use, useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'
import type { FeelEntry } from '@/Services/Dodar/videoPosts'

export type VideoSheet = 'share' | 'menu'

/** The state of the pager, most of which changes with each swipe. */
interface Scene {
  /** The key of the video that fills most of the view. */
  inView?: string
  /** The keys of the videos that have a player. Empty while the screen may not play. */
  players: readonly string[]
  /** The key of the one video that the person has paused. */
  manuallyPausedPostId?: string
  /** From the start of a swipe until the videos have come to rest. */
  isPagingGestureActive: boolean
  /** Whether traffic may cost money: videos then buffer less. */
  isDataPaid: boolean
  /** The aspect ratio (width / height) of the cards, once they are laid out. */
  cardShape?: number
}

/** A store: a swipe immediately re-renders the components that it affects, and no others. */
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

/** What all video cards of the pager share. */
export interface Stage {
  scene: ReturnType<typeof createScene>
  openSheet(sheet: VideoSheet, post: FeelEntry): void
  /** Reports whether the video has a frame to show. */
  onShowing(key: string, isShowing: boolean): void
  /** Called for a video that cannot be played: removes it from the list. */
  onVideoUnavailable(key: string): void
}

export const StageContext = createContext<Stage>({
  scene: createScene(),
  openSheet() {},
  onShowing() {},
  onVideoUnavailable() {},
})

export const useStage = (): Stage => use(StageContext)

/** Selects one value of the scene. Only its changes render the component again. */
export function useScene<T extends string | number | boolean | undefined>(
  select: (scene: Scene) => T,
): T {
  const { subscribe, read } = useStage().scene
  return useSyncExternalStore(subscribe, () => select(read()))
}
