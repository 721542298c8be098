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

/** What a message says. The server knows only one text: see `content.ts`. */
export type MessageContent =
  | { kind: 'text'; text: string }
  | { kind: 'gif'; gifUrl: string }
  | { kind: 'image'; imageUrl: string }
  | { kind: 'voice'; voiceUrl: string; voiceDurationMs?: number }
  | { kind: 'post'; post: PersistedPostPayload }
  /** The record of a photo or voice message that does not say where the file is. */
  | { kind: 'lostImage' | 'lostVoice'; text: string }
  | { kind: 'deleted' }

/** What tells where in a conversation a message stands. */
export interface MessagePlace {
  id: string
  /** ISO time in UTC, as are all times here. */
  createdAt: string
}

export interface ThreadMessage extends MessagePlace {
  /** Outlives the moment when the server gives the message its id: the bubble stays the same. */
  key: string
  content: MessageContent
  senderId: string
  senderPageId?: number
  /** Written by the side that this conversation is seen from, which may be a page of several people. */
  isOwn: boolean
  editedAt?: string
  /** An own message by the other side, a received one by this side. */
  isRead: boolean
  delivery: 'pending' | 'failed' | 'sent' | 'delivered'
  /** When it came from the server its writer could still correct or delete it. */
  mayChange?: boolean
  /** The photo on this phone, shown until the sent one has come back. */
  localUrl?: string
}

/** A message that the server does not have yet, as far as we know. */
export interface WaitingMessage extends ThreadMessage {
  /**
   * There was an attempt whose answer has not come. Had it arrived, the server's copy would be newer
   * than this: the newest message before the attempt.
   */
  sentAfter?: MessagePlace
  /** A photo that has to be uploaded first. */
  file?: FilePart
  /** How often the server had trouble with it. */
  troubles?: number
  /** The server does not want it. It stays until the person sends it again or deletes it. */
  refusal?: string
}

/** The newest message as a row of the inbox tells it. */
export interface MessagePreview {
  id: string
  content: MessageContent
  isOwn: boolean
  at: string
}

export type ConversationStatus = 'requested' | 'inbox' | 'blocked'

/** One chat with one person or page, seen from the signed-in person or one of their pages. */
export interface Conversation {
  id: string
  /** The server's id of the chat; none until the server knows of it. */
  chatId?: string
  /** For a chat with a page: who answers for it. */
  peerUserId: string
  targetPageId?: string
  /** The page that this side writes as. */
  senderPageId?: number
  peerName: string
  peerUsername?: string
  peerAvatar?: string
  peerVerified: boolean
  status: ConversationStatus
  /** Where an unblocked conversation goes back to. */
  previousStatus?: 'requested' | 'inbox'
  /** Who asked, while it is a request. */
  requestDirection?: 'incoming' | 'outgoing'
  isFriend: boolean
  allowMessagesFrom: MessageAudience
  unreadCount: number
  lastMessagePreview?: MessagePreview
  /** The newest message that the server does not have yet. */
  unsent?: MessagePreview
  /** When the other side was last active, as the list of chats told it. */
  lastSeenAt?: string
  /** The messages up to this time have been read here, whatever an older answer counts. */
  readUpTo?: string
  /** When the conversation was opened on this phone, before anybody had written. */
  connectedAt?: string
}
