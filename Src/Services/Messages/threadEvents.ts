import type { MessageContent, ThreadMessage, WaitingMessage } from './records'
import {
  copyWithQueuedKey,
  mergeLive,
  type NewestPage,
  replaceMessagesFromServer,
  type Thread,
  upsertMessages,
} from './threadMerge'

export type ThreadEvent =
  | { type: 'written'; message: WaitingMessage }
  /** `rewritten`, `resent`, `withdrawn`: the user edits, retries or removes a queued message. */
  | { type: 'rewritten'; id: string; content: MessageContent }
  | { type: 'resent' | 'withdrawn'; id: string }
  | { type: 'uploaded'; id: string; url: string }
  /**
   * `trying` starts a send; `answered`, `unanswered` or `refused` ends it. `answered` and `refused`
   * include the whole message, as it may have left the queue meanwhile.
   */
  | { type: 'trying'; id: string }
  | { type: 'answered'; message: WaitingMessage; copy?: ThreadMessage }
  | { type: 'unanswered'; id: string; isOffline: boolean }
  /** Gives messages that failed too often another try: the server may have recovered. */
  | { type: 'freshStart' }
  | { type: 'refused'; message: WaitingMessage; reason: string }
  | ({ type: 'newestPage' } & NewestPage)
  /** The page before the message with the id `before`, which was the oldest when requested. */
  | { type: 'olderPage'; before: string; messages: ThreadMessage[]; hasMore: boolean }
  /** `mayHaveGap`: messages may be missing before these, as after a lost connection. */
  | { type: 'live'; messages: ThreadMessage[]; mayHaveGap: boolean }
  | { type: 'delivered'; id?: string }
  | { type: 'readByPeer' | 'readHere' }

/** After this many temporary server errors the queue skips a message and sends the next ones. */
const MAX_TROUBLES = 5

/** Whether the queue skips a message: it was refused, lost its photo, or failed too often. */
export const isSkippedByQueue = ({ refusal, troubles = 0 }: WaitingMessage): boolean =>
  refusal !== undefined || troubles >= MAX_TROUBLES

export function applyThreadEvent(thread: Thread, event: ThreadEvent): Thread {
  const update = (id: string, change: (message: WaitingMessage) => WaitingMessage): Thread => ({
    ...thread,
    waiting: thread.waiting.map((message) => (message.id === id ? change(message) : message)),
  })
  const without = (id: string) => thread.waiting.filter((message) => message.id !== id)

  switch (event.type) {
    case 'written':
      return { ...thread, waiting: [...thread.waiting, event.message] }
    case 'rewritten':
      return update(event.id, (message) => ({ ...message, content: event.content }))
    case 'withdrawn':
      return { ...thread, waiting: without(event.id) }
    case 'resent':
      return update(event.id, ({ refusal, troubles, ...message }) => ({
        ...message,
        delivery: 'pending',
      }))
    case 'uploaded':
      return update(event.id, ({ file, ...message }) => ({
        ...message,
        content: { kind: 'image', imageUrl: event.url },
      }))
    case 'trying': {
      const { id = '', createdAt = '' } = thread.sent[0] ?? {}
      return update(event.id, (message) => ({
        ...message,
        delivery: 'pending',
        sentAfter: { id, createdAt },
      }))
    }
    case 'answered': {
      const { message, copy } = event
      if (!copy) return update(message.id, (queued) => ({ ...queued, delivery: 'sent' }))
      // Two bubbles must not share a key. The server's copy may have arrived before this response,
      // or another message with the same text got the key by mistake.
      const isBubbleFree = !thread.sent.some(({ key }) => key === message.key)
      const merged = isBubbleFree ? copyWithQueuedKey(message, copy) : copy
      const { sent } = upsertMessages({ ...thread, waiting: [] }, [merged])
      return { ...thread, sent, waiting: without(message.id) }
    }
    case 'unanswered':
      return update(event.id, (message) => {
        if (event.isOffline) return { ...message, delivery: 'pending' }
        return { ...message, delivery: 'failed', troubles: (message.troubles ?? 0) + 1 }
      })
    case 'freshStart': {
      const isStuck = ({ troubles = 0 }: WaitingMessage) => troubles >= MAX_TROUBLES
      if (!thread.waiting.some(isStuck)) return thread
      const waiting = thread.waiting.map((message) =>
        isStuck(message) ? { ...message, troubles: MAX_TROUBLES - 1 } : message,
      )
      return { ...thread, waiting }
    }
    case 'refused': {
      const { sentAfter, ...message } = event.message
      const failed = { ...message, delivery: 'failed' as const, refusal: event.reason }
      const isQueued = thread.waiting.some(({ id }) => id === message.id)
      if (isQueued) return update(message.id, () => failed)
      // Another message with the same text was mistaken for this one and got its key: undo that.
      const sent = thread.sent.map((other) =>
        other.key === message.key ? { ...other, key: other.id } : other,
      )
      return { ...thread, sent, waiting: [failed, ...thread.waiting] }
    }
    case 'newestPage':
      return replaceMessagesFromServer(thread, event)
    case 'olderPage':
      // `before` is not the oldest message any more: adding this page could leave a gap.
      if (thread.sent.at(-1)?.id !== event.before) return thread
      return { ...upsertMessages(thread, event.messages), hasEarlier: event.hasMore }
    case 'live':
      return mergeLive(thread, event.messages, event.mayHaveGap)
    case 'delivered':
      return mapOwnSent(thread, (message) =>
        message.delivery === 'sent' && (!event.id || message.id === event.id)
          ? { ...message, delivery: 'delivered' }
          : message,
      )
    case 'readByPeer':
      return mapOwnSent(thread, (message) =>
        message.isRead ? message : { ...message, isRead: true, delivery: 'delivered' },
      )
    case 'readHere':
      return mapSent(thread, (message) =>
        message.isOwn || message.isRead ? message : { ...message, isRead: true },
      )
  }
}

const mapOwnSent = (thread: Thread, change: (message: ThreadMessage) => ThreadMessage) =>
  mapSent(thread, (message) => (message.isOwn ? change(message) : message))

function mapSent(thread: Thread, change: (message: ThreadMessage) => ThreadMessage): Thread {
  const sent = thread.sent.map(change)
  return sent.some((message, i) => message !== thread.sent[i]) ? { ...thread, sent } : thread
}
