import { serverNow } from '@/Core/Network'
import { isSameContent } from './content'
import type { MessagePosition, ThreadMessage, WaitingMessage } from './records'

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

const numericCollator = new Intl.Collator('en', { numeric: true, sensitivity: 'base' })
/** Compares ids of equal length letter by letter: digits in a hexadecimal id are not a number. */
const letterCollator = new Intl.Collator('en', { sensitivity: 'base' })

export const sortMessagesDesc = (a: MessagePosition, b: MessagePosition): number => {
  if (a.createdAt !== b.createdAt) return a.createdAt < b.createdAt ? 1 : -1
  const collator = a.id.length === b.id.length ? letterCollator : numericCollator
  return collator.compare(b.id, a.id)
}

/** All messages, newest first. Queued ones count as newest, even if the phone's clock is wrong. */
export const shownMessages = ({ sent, waiting }: Thread): readonly ThreadMessage[] =>
  waiting.length ? [...waiting.toReversed(), ...sent] : sent

/** The server's copy with the queued message's key and local photo, so that its bubble is kept. */
export const copyWithQueuedKey = (
  { key, localUrl }: WaitingMessage,
  copy: ThreadMessage,
): ThreadMessage => (localUrl ? { ...copy, key, localUrl } : { ...copy, key })

/** Whether `copy` may be the server's copy of a queued message that the phone has tried to send. */
const shouldCollapseOptimisticMessage = (queued: WaitingMessage, copy: ThreadMessage): boolean =>
  queued.sentAfter !== undefined &&
  sortMessagesDesc(copy, queued.sentAfter) < 0 &&
  isSameContent(queued.content, copy.content)

/** Merges messages from the server into the thread. Queued ones found among them are dequeued. */
export function upsertMessages(thread: Thread, incoming: readonly ThreadMessage[]): Thread {
  const oldestFirst = [...incoming].sort(sortMessagesDesc).reverse()
  const [oldest] = oldestFirst
  if (!oldest) return thread
  // A thread can be long: merge and sort only its part from the oldest received message on.
  const ids = new Set(incoming.map(({ id }) => id))
  const firstOlderIndex =
    1 + thread.sent.findLastIndex((item) => ids.has(item.id) || sortMessagesDesc(item, oldest) < 0)
  const sent = new Map(
    thread.sent.slice(0, firstOlderIndex).map((message) => [message.id, message]),
  )
  let { waiting } = thread
  let isChanged = false
  for (const message of oldestFirst) {
    const existing = sent.get(message.id)
    const queued =
      existing || !message.isOwn
        ? undefined
        : waiting.find((item) => shouldCollapseOptimisticMessage(item, message))
    if (queued) waiting = waiting.filter((item) => item !== queued)
    const next = existing
      ? mergeCopy(existing, message)
      : queued
        ? copyWithQueuedKey(queued, message)
        : message
    if (next === existing) continue
    isChanged = true
    sent.set(message.id, next)
  }
  if (!isChanged && waiting === thread.waiting) return thread
  return {
    ...thread,
    waiting,
    sent: [...[...sent.values()].sort(sortMessagesDesc), ...thread.sent.slice(firstOlderIndex)],
  }
}

/**
 * Merges two versions of a message. A stale one must not undo an edit, a deletion or "read".
 * `mayChange`: the sender could still edit or delete the message.
 */
function mergeCopy(existing: ThreadMessage, incoming: ThreadMessage): ThreadMessage {
  const isStale =
    incoming.content.kind !== 'deleted' &&
    (existing.content.kind === 'deleted' || (existing.editedAt ?? '') > (incoming.editedAt ?? ''))
  const isSameText =
    incoming.content.kind === existing.content.kind &&
    isSameContent(incoming.content, existing.content)
  const merged = {
    ...existing,
    content: isStale || isSameText ? existing.content : incoming.content,
    editedAt: isStale ? existing.editedAt : incoming.editedAt,
    isRead: existing.isRead || incoming.isRead,
    delivery: existing.delivery === 'delivered' ? existing.delivery : incoming.delivery,
    mayChange: (existing.mayChange && incoming.mayChange) || undefined,
  }
  const fields = ['content', 'editedAt', 'isRead', 'delivery', 'mayChange'] as const
  return fields.every((field) => merged[field] === existing[field]) ? existing : merged
}

export interface NewestPage {
  messages: ThreadMessage[]
  hasMore: boolean
  /** The thread as it was when the page was requested. */
  threadAtRequest: Thread
}

/**
 * The server sorts by when it stored a message, which can be this much later than `createdAt`. So a
 * message missing at the end of a page may be on the next one.
 */
const STORE_DELAY_MS = 10_000

/**
 * Merges the newest page. Messages that it should include but lacks were deleted, so they are
 * removed. Messages older than the page stay only if it overlaps with the thread.
 */
export function replaceMessagesFromServer(
  thread: Thread,
  { messages, hasMore, threadAtRequest }: NewestPage,
): Thread {
  const pageIds = new Set(messages.map(({ id }) => id))
  const oldest = [...messages].sort(sortMessagesDesc).at(-1)
  const isBelowPage = (message: ThreadMessage) =>
    hasMore && oldest !== undefined && sortMessagesDesc(message, oldest) > 0
  const overlaps = oldest !== undefined && thread.sent.some(({ id }) => id === oldest.id)
  const isNearEnd = ({ createdAt }: ThreadMessage) =>
    hasMore && overlaps && Date.parse(createdAt) - Date.parse(oldest.createdAt) <= STORE_DELAY_MS
  // The server's list may lag behind: keep messages that are only seconds old.
  const isRecent = ({ createdAt }: MessagePosition) =>
    serverNow() - Date.parse(createdAt) <= STORE_DELAY_MS
  const knownIds = new Set(threadAtRequest.sent.map(({ id }) => id))
  const merged = upsertMessages(thread, messages)
  const gapMessage = merged.sent.find(({ id }) => id === thread.gapBelow)
  const isGapOpen =
    gapMessage !== undefined &&
    (isBelowPage(gapMessage) || (hasMore && gapMessage.id === oldest?.id))
  // The gap is newer than the whole page: it opened after the request, so the page cannot fill it.
  const isGapAbove =
    gapMessage !== undefined &&
    !messages.some((message) => sortMessagesDesc(message, gapMessage) <= 0)
  const shouldKeep = (message: ThreadMessage) => {
    if (isBelowPage(message))
      return overlaps && !(isGapOpen && sortMessagesDesc(message, gapMessage) > 0)
    const isCurrent = pageIds.has(message.id) || !knownIds.has(message.id)
    return isCurrent || isNearEnd(message) || isRecent(message)
  }
  const sent = merged.sent.every(shouldKeep) ? merged.sent : merged.sent.filter(shouldKeep)
  const lastKept = sent.at(-1)
  const extendsBelow = lastKept !== undefined && isBelowPage(lastKept) && !isGapOpen

  // Dequeue messages that the server accepted before the page was requested: the page includes
  // them, unless they were deleted.
  const isSettled = (message: WaitingMessage) =>
    message.delivery === 'sent' && threadAtRequest.waiting.includes(message)
  const waiting = merged.waiting.some(isSettled)
    ? merged.waiting.filter((message) => !isSettled(message))
    : merged.waiting
  const next = {
    sent,
    waiting,
    hasEarlier: isGapAbove || (extendsBelow ? thread.hasEarlier : hasMore),
    gapBelow: isGapAbove ? gapMessage?.id : undefined,
  }
  return isSameThread(next, thread) ? thread : next
}

/**
 * Merges live messages. `mayHaveGap`: others may be missing before them, so a gap is marked. Old
 * messages that are not loaded yet are skipped: scrolling up loads them anyway.
 */
export function mergeLive(thread: Thread, live: ThreadMessage[], mayHaveGap: boolean): Thread {
  const oldestLoaded = thread.sent.find(({ id }) => id === thread.gapBelow) ?? thread.sent.at(-1)
  const skipOlderThan = thread.hasEarlier ? oldestLoaded : undefined
  const messages = live.filter(
    (message) =>
      !skipOlderThan ||
      sortMessagesDesc(message, skipOlderThan) < 0 ||
      thread.sent.some(({ id }) => id === message.id),
  )
  if (!mayHaveGap) return upsertMessages(thread, messages)
  const added = messages.filter(({ id }) => !thread.sent.some((item) => item.id === id))
  const oldestAdded = [...added].sort(sortMessagesDesc).at(-1)
  if (!oldestAdded) return upsertMessages(thread, messages)
  return {
    ...upsertMessages(dropBelowGap(thread), messages),
    hasEarlier: true,
    gapBelow: oldestAdded.id,
  }
}

/** Drops all messages older than the gap. Scrolling up loads them again, with the missing ones. */
function dropBelowGap(thread: Thread): Thread {
  const index = thread.sent.findIndex(({ id }) => id === thread.gapBelow)
  return index < 0 ? thread : { ...thread, sent: thread.sent.slice(0, index + 1), hasEarlier: true }
}

const isSameThread = (a: Thread, b: Thread): boolean =>
  a.sent === b.sent &&
  a.waiting === b.waiting &&
  a.hasEarlier === b.hasEarlier &&
  a.gapBelow === b.gapBelow
