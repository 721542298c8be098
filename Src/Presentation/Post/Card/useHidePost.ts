import { useEffect, useState } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { createListeners } from '@/Platform/listeners'
import { hidePost, unhidePost } from '@/Services/Posts/lists/hiddenPosts'

const UNDO_MS = 5000

/** Posts whose hiding can still be undone. Stored here, as a card unmounts when scrolled away. */
const undoTimers = new Map<string, ReturnType<typeof setTimeout>>()

/** Updates all cards of a post together: on the post's own screen each photo has a card. */
const listeners = createListeners<string>()

// Otherwise these posts would also be hidden for the next person on this phone.
onSignOut('clear', () => {
  for (const notInterestedTimer of undoTimers.values()) clearTimeout(notInterestedTimer)
  undoTimers.clear()
})

/**
 * Lets the viewer hide a post, with a few seconds to undo it; then `onHidden` is called. The post
 * stays hidden after a restart.
 */
export function useHidePost(key: string, onHidden?: (key: string) => void) {
  const [isNotInterested, setJustHidden] = useState(() => undoTimers.has(key))
  useEffect(
    () => listeners.add((changedKey) => changedKey === key && setJustHidden(undoTimers.has(key))),
    [key],
  )
  const clearTimer = () => {
    clearTimeout(undoTimers.get(key))
    undoTimers.delete(key)
  }
  return {
    isNotInterested,
    hide() {
      clearTimer()
      const finish = () => {
        undoTimers.delete(key)
        onHidden?.(key)
      }
      undoTimers.set(key, setTimeout(finish, UNDO_MS))
      hidePost(key)
      listeners.notify(key)
    },
    undo() {
      clearTimer()
      unhidePost(key)
      listeners.notify(key)
    },
  }
}
