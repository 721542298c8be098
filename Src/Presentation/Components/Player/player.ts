import type { RefObject } from 'react'
import { useSyncExternalStore } from 'react'
import { createListeners } from '@/Platform/listeners'
import type { VideoHandle } from '@/Platform/players/Video.types'
import {
  INITIAL_STATE,
  nextCheckAt,
  nextPlayerState,
  type PlayerEvent,
  type PlayerState,
} from './playerState'

/** Holds the state of a video's player outside React, as its position changes all the time. */
export function createPlayer() {
  let state = INITIAL_STATE
  let checkAt: number | undefined
  let timer: ReturnType<typeof setTimeout> | undefined
  const listeners = createListeners()
  const handle: RefObject<VideoHandle | null> = { current: null }

  /**
   * Sets a timer for the next check for a stall or a due retry. A timer that fires too early just
   * sets the next one, so progress events need not reset it.
   */
  function scheduleCheck() {
    const nextAt = nextCheckAt(state)
    if (nextAt === undefined || (checkAt !== undefined && checkAt <= nextAt)) return
    clearTimeout(timer)
    checkAt = nextAt
    timer = setTimeout(
      () => {
        checkAt = undefined
        dispatch({ type: 'checked' })
        scheduleCheck()
      },
      Math.max(0, nextAt - Date.now()),
    )
  }

  function dispatch(event: PlayerEvent) {
    const nextState = nextPlayerState(state, event, Date.now())
    if (nextState === state) return
    state = nextState
    scheduleCheck()
    listeners.notify()
  }

  return {
    dispatch,
    handle,
    seek(sec: number) {
      handle.current?.seek(sec)
      dispatch({ type: 'sought', sec })
    },
    read: () => state,
    subscribe: listeners.add,
    stopTimer() {
      clearTimeout(timer)
      checkAt = undefined
    },
  }
}

export type Player = ReturnType<typeof createPlayer>

/** Selects one value of a player's state. Only its changes render the component again. */
export const usePlayer = <T extends string | number | boolean>(
  { subscribe, read }: Player,
  select: (state: PlayerState) => T,
): T => useSyncExternalStore(subscribe, () => select(read()))
