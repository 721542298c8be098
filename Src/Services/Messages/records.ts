import type { MessageAudience } from '@/Core/types'
import type { FilePart } from '@/Platform/files/files.types'

/** A post that somebody shared into a chat. */
export interface PersistedPostPayload {
  postId: string
  postDetails?: string
  imageUrl?: string
  authorName?: string
  authorAvatar?: string
  authorUserId?: string
  authorPageId?: string
}

/** The parsed content of a message. The server stores it as one string: see `content.ts`. */
export type MessageContent =
  | { kind: 'text'; text: string }
  | { kind: 'gif'; gifUrl: string }
  | { kind: 'image'; imageUrl: string }
  | { kind: 'voice'; voiceUrl: string; voiceDurationMs?: number }
  | { kind: 'post'; post: PersistedPostPayload }
  /** A photo or voice message without the URL of its file. `text`: the raw message. */
  | { kind: 'lostImage' | 'lostVoice'; text: string }
  | { kind: 'deleted' }

/** The fields by which messages are sorted. */
export interface MessagePosition {
  id: string
  /** ISO time in UTC, as are all times here. */
  createdAt: string
}

export interface ThreadMessage extends MessagePosition {
  /** The list key. It stays the same when the server assigns `id`, so the bubble is kept. */
  key: string
  content: MessageContent
  senderId: string
  senderPageId?: number
  /** Sent by the viewer's side: by the user, or by anyone who writes as the same page. */
  isOwn: boolean
  editedAt?: string
  /** Read by the other side (own messages), or by the viewer's side (received ones). */
  isRead: boolean
  delivery: 'pending' | 'failed' | 'sent' | 'delivered'
  /** Its sender could still edit or delete it when it was last loaded, so it may be stale. */
  mayChange?: boolean
  /**
   * The local file of a photo sent from here, shown instead of the uploaded one until the app
   * restarts.
   */
  localUrl?: string
}

/** A message in the send queue, until the server's copy of it is known. */
export interface WaitingMessage extends ThreadMessage {
  /**
   * The thread's newest message when this one was last tried. If the response was lost, only a
   * newer message can be the server's copy of this one.
   */
  sentAfter?: MessagePosition
  /** A photo that has to be uploaded first. */
  file?: FilePart
  /** How many sends failed with a temporary server error. */
  troubles?: number
  /** Why the server rejected it; "" if its photo was deleted. Not retried automatically. */
  refusal?: string
}

/** A message as shown in a row of the inbox. */
export interface MessagePreview {
  id: string
  content: MessageContent
  isOwn: boolean
  at: string
}

export type ConversationStatus = 'requested' | 'inbox' | 'blocked'

/** A chat with one person or page, as seen by the signed-in user or one of their pages. */
export interface Conversation {
  id: string
  /** The server's id of the chat; `undefined` until it is known. */
  chatId?: string
  /** The other user; in a chat with a page, its owner. */
  peerUserId: string
  targetPageId?: string
  /** The user's page that takes part in the chat; `undefined` if they write as themselves. */
  senderPageId?: number
  peerName: string
  peerUsername?: string
  peerAvatar?: string
  peerVerified: boolean
  status: ConversationStatus
  /** The status that unblocking restores. */
  previousStatus?: 'requested' | 'inbox'
  /** Who sent the message request. Kept while the chat is blocked. */
  requestDirection?: 'incoming' | 'outgoing'
  isFriend: boolean
  allowMessagesFrom: MessageAudience
  unreadCount: number
  lastMessagePreview?: MessagePreview
  /** The newest queued message, shown as "not sent yet". */
  unsent?: MessagePreview
  /** When the other side was last active, according to the chat list. */
  lastSeenAt?: string
  /** Messages up to this time were read: an unread count that includes them is stale. */
  readUpTo?: string
  /** When the chat was started, if that was on this phone. */
  connectedAt?: string
}
