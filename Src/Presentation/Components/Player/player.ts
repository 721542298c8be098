import type { RefObject } from 'react'
import { useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'
import type { VideoHandle } from '@/Platform/players/Video.types'
import { NEW_LIFE, nextCheck, type PlayerEvent, type PlayerLife, playerLife } from './playerLife'

/** Holds the state of a video's player outside React, as its position changes all the time. */
export function createPlayer() {
  let life = NEW_LIFE
  let due: number | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  const listeners = createListeners()
  const handle: RefObject<VideoHandle | null> = { current: null }

  /**
   * Sets a timer for the next check for a stall or a due retry. A timer that fires too early just
   * sets the next one, so progress events need not reset it.
   */
  function plan() {
    const next = nextCheck(life)
    if (next === undefined || (due !== undefined && due <= next)) return
    clearTimeout(timer)
    due = next
    timer = setTimeout(
      () => {
        due = undefined
        dispatch({ type: 'checked' })
        plan()
      },
      Math.max(0, next - Date.now()),
    )
  }

  function dispatch(event: PlayerEvent) {
    const next = playerLife(life, event, Date.now())
    if (next === life) return
    life = next
    plan()
    listeners.notify()
  }

  return {
    dispatch,
    handle,
    seek(sec: number) {
      handle.current?.seek(sec)
      dispatch({ type: 'sought', sec })
    },
    read: () => life,
    subscribe: listeners.add,
    end() {
      clearTimeout(timer)
      due = undefined
    },
  }
}

export type Player = ReturnType<typeof createPlayer>

/** Selects one value of a player's state. Only its changes render the component again. */
export const usePlayer = <T extends string | number | boolean>(
  { subscribe, read }: Player,
  select: (life: PlayerLife) => T,
): T => useSyncExternalStore(subscribe, () => select(read()))
