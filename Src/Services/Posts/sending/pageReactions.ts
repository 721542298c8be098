import { useSyncExternalStore } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import type { Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'

/**
 * The reactions that the person has given as one of their pages, in memory only. Posts from the
 * server have just the person's own reaction, even while they act as a page.
 */
const held = new Map<string, string>()
const listeners = createListeners<void>()
onSignOut('clear', () => held.clear())

const nameOf = (pageId: Id, thing: string) => `${pageId} ${thing}`

export function keepPageReaction(pageId: Id, thing: string, kind: string | null): void {
  if (kind) held.set(nameOf(pageId, thing), kind)
  else held.delete(nameOf(pageId, thing))
  listeners.notify()
}

/** The page's reaction; `null` if none is known, `undefined` if the person acts as themselves. */
export function usePageReaction(pageId: Id | undefined, thing: string): string | null | undefined {
  const latest = () =>
    pageId === undefined ? undefined : (held.get(nameOf(pageId, thing)) ?? null)
  return useSyncExternalStore(listeners.add, latest, latest)
}
