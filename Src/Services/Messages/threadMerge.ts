import { serverNow } from '@/Core/Network'
import { isSameContent } from './content'
import type { MessagePlace, ThreadMessage, WaitingMessage } from './records'

/** The messages of one conversation, as far as this phone knows them. */
export interface Thread {
  /** Messages that the server has, newest first. Without gaps, except below `gapBelow`. */
  sent: readonly ThreadMessage[]
  /** Queued messages, oldest first. The server may have received some of them already. */
  waiting: readonly WaitingMessage[]
  hasEarlier: boolean
  /** Id of a message: others may be missing between it and the next older one. */
  gapBelow?: string
}

export const EMPTY_THREAD: Thread = { sent: [], waiting: [], hasEarlier: false }

const byNumber = new Intl.Collator('en', { numeric: true, sensitivity: 'base' })
/** Compares ids of equal length letter by letter: digits in a hexadecimal id are not a number. */
const byLetter = new Intl.Collator('en', { sensitivity: 'base' })

export const sortMessagesDesc = (a: MessagePlace, b: MessagePlace): number => {
  if (a.createdAt !== b.createdAt) return a.createdAt < b.createdAt ? 1 : -1
  const collator = a.id.length === b.id.length ? byLetter : byNumber
  return collator.compare(b.id, a.id)
}

/** All messages, newest first. Queued ones count as newest, even if the phone's clock is wrong. */
export const shownMessages = ({ sent, waiting }: Thread): readonly ThreadMessage[] =>
  waiting.length ? [...waiting.toReversed(), ...sent] : sent

/** The server's copy with the queued message's key and local photo, so that its bubble is kept. */
export const inPlaceOf = ({ key, localUrl }: WaitingMessage, copy: ThreadMessage): ThreadMessage =>
  localUrl ? { ...copy, key, localUrl } : { ...copy, key }

/** Whether `copy` may be the server's copy of a queued message that the phone has tried to send. */
const shouldCollapseOptimisticMessage = (waiting: WaitingMessage, copy: ThreadMessage): boolean =>
  waiting.sentAfter !== undefined &&
  sortMessagesDesc(copy, waiting.sentAfter) < 0 &&
  isSameContent(waiting.content, copy.content)

/** Merges messages from the server into the thread. Queued ones found among them are dequeued. */
export function upsertMessages(thread: Thread, incoming: readonly ThreadMessage[]): Thread {
  const oldestFirst = [...incoming].sort(sortMessagesDesc).reverse()
  const [oldest] = oldestFirst
  if (!oldest) return thread
  // A thread can be long: merge and sort only its part from the oldest received message on.
  const ids = new Set(incoming.map(({ id }) => id))
  const olderStart =
    1 + thread.sent.findLastIndex((item) => ids.has(item.id) || sortMessagesDesc(item, oldest) < 0)
  const sent = new Map(thread.sent.slice(0, olderStart).map((message) => [message.id, message]))
  let { waiting } = thread
  let isChanged = false
  for (const message of oldestFirst) {
    const prev = sent.get(message.id)
    const queued =
      prev || !message.isOwn
        ? undefined
        : waiting.find((item) => shouldCollapseOptimisticMessage(item, message))
    if (queued) waiting = waiting.filter((item) => item !== queued)
    const next = prev ? mergeCopy(prev, message) : queued ? inPlaceOf(queued, message) : message
    if (next === prev) continue
    isChanged = true
    sent.set(message.id, next)
  }
  if (!isChanged && waiting === thread.waiting) return thread
  return {
    ...thread,
    waiting,
    sent: [...[...sent.values()].sort(sortMessagesDesc), ...thread.sent.slice(olderStart)],
  }
}

/** Merges two versions of a message. A stale one must not undo an edit, a deletion or "read". */
function mergeCopy(prev: ThreadMessage, message: ThreadMessage): ThreadMessage {
  const isStale =
    message.content.kind !== 'deleted' &&
    (prev.content.kind === 'deleted' || (prev.editedAt ?? '') > (message.editedAt ?? ''))
  const isSameText =
    message.content.kind === prev.content.kind && isSameContent(message.content, prev.content)
  const next = {
    ...prev,
    content: isStale || isSameText ? prev.content : message.content,
    editedAt: isStale ? prev.editedAt : message.editedAt,
    isRead: prev.isRead || message.isRead,
    delivery: prev.delivery === 'delivered' ? prev.delivery : message.delivery,
    mayChange: (prev.mayChange && message.mayChange) || undefined,
  }
  const names = ['content', 'editedAt', 'isRead', 'delivery', 'mayChange'] as const
  return names.every((name) => next[name] === prev[name]) ? prev : next
}

export interface NewestPage {
  messages: ThreadMessage[]
  hasMore: boolean
  /** The thread as it was when the page was requested. */
  snapshot: Thread
}

/**
 * The server sorts by when it stored a message, which can be this much later than `createdAt`. So a
 * message missing at the end of a page may be on the next one.
 */
const LATE_MS = 10_000

/**
 * Merges the newest page. Messages that it should include but lacks were deleted, so they are
 * removed. Messages older than the page stay only if it overlaps with the thread.
 */
export function replaceMessagesFromServer(
  thread: Thread,
  { messages, hasMore, snapshot: known }: NewestPage,
): Thread {
  const pageIds = new Set(messages.map(({ id }) => id))
  const oldest = [...messages].sort(sortMessagesDesc).at(-1)
  const isBelow = (message: ThreadMessage) =>
    hasMore && oldest !== undefined && sortMessagesDesc(message, oldest) > 0
  const overlaps = oldest !== undefined && thread.sent.some(({ id }) => id === oldest.id)
  const isNearEnd = ({ createdAt }: ThreadMessage) =>
    hasMore && overlaps && Date.parse(createdAt) - Date.parse(oldest.createdAt) <= LATE_MS
  // The server's list may lag behind: keep messages that are only seconds old.
  const isRecent = ({ createdAt }: MessagePlace) => serverNow() - Date.parse(createdAt) <= LATE_MS
  const knownIds = new Set(known.sent.map(({ id }) => id))
  const merged = upsertMessages(thread, messages)
  const gap = merged.sent.find(({ id }) => id === thread.gapBelow)
  const isGapOpen = gap !== undefined && (isBelow(gap) || (hasMore && gap.id === oldest?.id))
  // The gap is newer than the whole page: it opened after the request, so the page cannot fill it.
  const isGapAbove =
    gap !== undefined && !messages.some((message) => sortMessagesDesc(message, gap) <= 0)
  const shouldKeep = (message: ThreadMessage) => {
    if (isBelow(message)) return overlaps && !(isGapOpen && sortMessagesDesc(message, gap) > 0)
    const isCurrent = pageIds.has(message.id) || !knownIds.has(message.id)
    return isCurrent || isNearEnd(message) || isRecent(message)
  }
  const sent = merged.sent.every(shouldKeep) ? merged.sent : merged.sent.filter(shouldKeep)
  const last = sent.at(-1)
  const extendsBelow = last !== undefined && isBelow(last) && !isGapOpen

  // Dequeue messages that the server accepted before the page was requested: the page includes
  // them, unless they were deleted.
  const isSettled = (message: WaitingMessage) =>
    message.delivery === 'sent' && known.waiting.includes(message)
  const waiting = merged.waiting.some(isSettled)
    ? merged.waiting.filter((message) => !isSettled(message))
    : merged.waiting
  const next = {
    sent,
    waiting,
    hasEarlier: isGapAbove || (extendsBelow ? thread.hasEarlier : hasMore),
    gapBelow: isGapAbove ? gap?.id : undefined,
  }
  return isSameThread(next, thread) ? thread : next
}

/**
 * Merges live messages. `afterBreak`: others may be missing before them, so a gap is marked. Old
 * messages that are not loaded yet are skipped: scrolling up loads them anyway.
 */
export function withLive(thread: Thread, live: ThreadMessage[], afterBreak: boolean): Thread {
  const last = thread.sent.find(({ id }) => id === thread.gapBelow) ?? thread.sent.at(-1)
  const end = thread.hasEarlier ? last : undefined
  const messages = live.filter(
    (message) =>
      !end || sortMessagesDesc(message, end) < 0 || thread.sent.some(({ id }) => id === message.id),
  )
  if (!afterBreak) return upsertMessages(thread, messages)
  const added = messages.filter(({ id }) => !thread.sent.some((item) => item.id === id))
  const oldest = [...added].sort(sortMessagesDesc).at(-1)
  if (!oldest) return upsertMessages(thread, messages)
  return { ...upsertMessages(aboveGap(thread), messages), hasEarlier: true, gapBelow: oldest.id }
}

/** Drops all messages older than the gap. Scrolling up loads them again, with the missing ones. */
function aboveGap(thread: Thread): Thread {
  const index = thread.sent.findIndex(({ id }) => id === thread.gapBelow)
  return index < 0 ? thread : { ...thread, sent: thread.sent.slice(0, index + 1), hasEarlier: true }
}

const isSameThread = (a: Thread, b: Thread): boolean =>
  a.sent === b.sent &&
  a.waiting === b.waiting &&
  a.hasEarlier === b.hasEarlier &&
  a.gapBelow === b.gapBelow
