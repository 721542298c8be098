import { useSyncExternalStore } from 'react'
import { onSignOut } from '@/Core/Session/sessionTasks'
import type { Id } from '@/Core/types'
import { createListeners } from '@/Platform/listeners'
import { authorKey, pageIdOf } from '@/Services/Posts/reading/postAuthor'
import { NO_RELATION, type RelationState } from './relation'

/**
 * A person, by `user_id`, or a page, by its numeric id, as in the authors of posts. This file holds
 * the viewer's relation to each of them, shared by all screens.
 */
export type RelationTarget = { userId: Id; pageId?: undefined } | { pageId: Id; userId?: undefined }

/** The page or person that a post is from; `undefined` if its record names neither. */
export function relationTargetOf(
  author: Parameters<typeof authorKey>[0],
): RelationTarget | undefined {
  const pageId = pageIdOf(author)
  if (pageId) return { pageId }
  return author.userId ? { userId: author.userId } : undefined
}

export interface CurrentRelation extends RelationState {
  /** A friendship step is in flight: further ones are ignored until it ends. */
  isChanging?: boolean
}

/** Protects the viewer's own change from the old value, which the server may send until then. */
export interface RelationOverride {
  ignoredValue: unknown
  ignoredUntil: number
}

interface Entry {
  /** Only the fields that are known so far. */
  relation: Partial<CurrentRelation>
  overrides: { isFollowing?: RelationOverride; friendshipStatus?: RelationOverride }
}

const MAX_ENTRIES = 2000

const entries = new Map<string, Entry>()
const listeners = createListeners()

function storeEntry(key: string, entry: Entry): void {
  entries.delete(key)
  entries.set(key, entry)
  const [oldest] = entries.keys()
  if (entries.size > MAX_ENTRIES && oldest !== undefined) entries.delete(oldest)
  listeners.notify()
}

/** Stores a relation from the server, but no values that seem older than the viewer's change. */
export function storeServerRelation(
  target: RelationTarget,
  received: Partial<RelationState>,
): void {
  const key = authorKey(target)
  const entry = entries.get(key)
  const isStale = (field: 'isFollowing' | 'friendshipStatus') => {
    const override = entry?.overrides[field]
    return (
      !!override && override.ignoredUntil > Date.now() && override.ignoredValue === received[field]
    )
  }
  const relation: Entry['relation'] = { ...entry?.relation, ...received }
  if (entry && isStale('isFollowing')) relation.isFollowing = entry.relation.isFollowing
  if (entry && isStale('friendshipStatus')) {
    relation.friendshipStatus = entry.relation.friendshipStatus
    relation.friendshipId = entry.relation.friendshipId
  }
  const isChanged =
    relation.isFollowing !== entry?.relation.isFollowing ||
    relation.friendshipStatus !== entry?.relation.friendshipStatus ||
    relation.friendshipId !== entry?.relation.friendshipId
  if (isChanged) storeEntry(key, { relation, overrides: entry?.overrides ?? {} })
}

/** Lets the server override the viewer's recent change, unless a friendship step is in flight. */
export function clearOverrides(target: RelationTarget): void {
  const entry = entries.get(authorKey(target))
  if (entry && !entry.relation.isChanging) entry.overrides = {}
}

/** Stores what the viewer's own action changed. `overrides`: stale server values to ignore. */
export function storeOwnChange(
  target: RelationTarget,
  changes: Partial<CurrentRelation>,
  overrides: Entry['overrides'],
): void {
  const key = authorKey(target)
  const entry = entries.get(key)
  storeEntry(key, {
    relation: { ...entry?.relation, ...changes },
    overrides: { ...entry?.overrides, ...overrides },
  })
}

/** The known relation. Fields that are not known come from `initial`, the caller's own record. */
export const getRelation = (
  target: RelationTarget,
  initial: Partial<RelationState>,
): CurrentRelation => ({
  ...NO_RELATION,
  ...initial,
  ...entries.get(authorKey(target))?.relation,
})

export function useRelation(
  target: RelationTarget,
  initial: Partial<RelationState>,
): CurrentRelation {
  const stored = useSyncExternalStore(listeners.add, () => entries.get(authorKey(target))?.relation)
  return { ...NO_RELATION, ...initial, ...stored }
}

onSignOut('clear', () => {
  entries.clear()
  listeners.notify()
})
