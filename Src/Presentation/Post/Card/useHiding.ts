import { useEffect, useState } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import { createListeners } from '@/Platform/listeners'
import { hidePost, showPostAgain } from '@/Services/Posts/lists/hiddenPosts'

const UNDO_MS = 5000

/** Posts whose hiding can still be undone. A card that scrolls away and back finds its own here. */
const hiding = new Map<string, ReturnType<typeof setTimeout>>()

/** Each photo of a post has a card of its own on the post's page. */
const listeners = createListeners<string>()

// The next person on this phone has not hidden anything.
onSignOut('clear', () => {
  for (const notInterestedTimer of hiding.values()) clearTimeout(notInterestedTimer)
  hiding.clear()
})

/**
 * Hides a post, also from the next start on; `onHidden` hears of it when the time to undo is over.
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
