import { useEffect, useState } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { createListeners } from '@/Platform/listeners'
import { hidePost, showPostAgain } from '@/Services/Posts/lists/hiddenPosts'

const UNDO_MS = 5000

/** Posts whose hiding can still be undone. Stored here, as a card unmounts when scrolled away. */
const hiding = new Map<string, ReturnType<typeof setTimeout>>()

/** Updates all cards of a post together: on the post's own screen each photo has a card. */
const listeners = createListeners<string>()

// Otherwise these posts would also be hidden for the next person on this phone.
onSignOut('clear', () => {
  for (const notInterestedTimer of hiding.values()) clearTimeout(notInterestedTimer)
  hiding.clear()
})

/**
 * Lets the viewer hide a post, with a few seconds to undo it; then `onHidden` is called. The post
 * stays hidden after a restart.
 */
export function useHiding(key: string, onHidden?: (key: string) => void) {
  const [isNotInterested, setNotInterested] = useState(() => hiding.has(key))
  useEffect(
    () => listeners.add((changed) => changed === key && setNotInterested(hiding.has(key))),
    [key],
  )
  const stop = () => {
    clearTimeout(hiding.get(key))
    hiding.delete(key)
  }
  return {
    isNotInterested,
    hide() {
      stop()
      const end = () => {
        hiding.delete(key)
        onHidden?.(key)
      }
      hiding.set(key, setTimeout(end, UNDO_MS))
      hidePost(key)
      listeners.notify(key)
    },
    undo() {
      stop()
      showPostAgain(key)
      listeners.notify(key)
    },
  }
}
