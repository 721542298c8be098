import { useSyncExternalStore } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import type { Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'

/**
 * The kinds that pages of the person have given to posts and photos since the app was opened. Lists tell
 * only of the person's own, whomever they act as.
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

/** Null while the page has not reacted; nothing for who acts as themselves. */
export function usePageReaction(pageId: Id | undefined, thing: string): string | null | undefined {
  const latest = () =>
    pageId === undefined ? undefined : (held.get(nameOf(pageId, thing)) ?? null)
  return useSyncExternalStore(listeners.add, latest, latest)
}
