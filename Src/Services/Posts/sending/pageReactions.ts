import { useSyncExternalStore } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import type { Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'

/**
 * The reactions that the person has given as one of their pages, in memory only. The
 * server's lists of posts have just the person's own reaction, even while they act as a page.
 */
const reactions = new Map<string, string>()
const listeners = createListeners<void>()
onSignOut('clear', () => reactions.clear())

const keyOf = (pageId: Id, target: string) => `${pageId} ${target}`

export function storePageReaction(pageId: Id, target: string, kind: string | null): void {
  if (kind) reactions.set(keyOf(pageId, target), kind)
  else reactions.delete(keyOf(pageId, target))
  listeners.notify()
}

/** The page's reaction; `null` if none is known, `undefined` if the person acts as themselves. */
export function usePageReaction(pageId: Id | undefined, target: string): string | null | undefined {
  const getReaction = () =>
    pageId === undefined ? undefined : (reactions.get(keyOf(pageId, target)) ?? null)
  return useSyncExternalStore(listeners.add, getReaction, getReaction)
}
