import { parseName, recordOrEmpty } from '@/Core/parsers'
import { normalizePermission } from '@/Core/person'
import type { AnyRecord } from '@/Core/records'
import { cachedMyPages } from '@/Services/Pages/ownPages'
import type { Conversation, ConversationStatus, MessagePreview } from './records'
import { mapServerMessage, normalizeMessageTimestamp, parsePageId, trimText } from './serverMessage'

interface ChatSide {
  userId: string
  user: AnyRecord
  pageId: string
  page: AnyRecord
}

const readSide = (chat: AnyRecord, letter: 'A' | 'B'): ChatSide => {
  const user = recordOrEmpty(chat[`user${letter}`])
  return {
    userId: trimText(user.user_id) || trimText(chat[`user${letter}Id`]),
    user,
    pageId: trimText(chat[`user${letter}PageId`]),
    page: recordOrEmpty(chat[`user${letter}Page`]),
  }
}

/**
 * Finds out which side of a chat is the viewer's: the one with their user id. If they help to run
 * another user's page, neither side has it: theirs is then the side with a page, or, if both have
 * one, the side whose page they help to run.
 */
function identifySides(chat: AnyRecord, me: string): { viewer: ChatSide; peer: ChatSide } {
  const [a, b] = [readSide(chat, 'A'), readSide(chat, 'B')]
  const isMyPage = ({ pageId }: ChatSide) =>
    cachedMyPages()?.some(({ id }) => String(id) === pageId) ?? false
  const actsForPageA = a.pageId !== '' && (b.pageId === '' || (isMyPage(a) && !isMyPage(b)))
  // The server may name only the other user: the side without a user is then the viewer's.
  const isPeer = (side: ChatSide, opposite: ChatSide) =>
    side.userId !== '' && opposite.userId === '' && !isMyPage(side)
  const isViewerA =
    a.userId === me || (b.userId !== me && (isPeer(b, a) || (actsForPageA && !isPeer(a, b))))
  return isViewerA ? { viewer: a, peer: b } : { viewer: b, peer: a }
}

/** The local id of a conversation, made of the other user's id and the pages that take part. */
export const buildConversationId = (peerUserId: string, targetPageId = '', senderPageId?: number) =>
  `dm_${peerUserId}_${targetPageId.trim() || 'direct'}_${senderPageId ?? 'self'}`

const STATUSES: Record<string, ConversationStatus> = { REQUESTED: 'requested', BLOCKED: 'blocked' }

function readPreview(
  chat: AnyRecord,
  conversation: Conversation,
  me: string,
): MessagePreview | undefined {
  const [first] = Array.isArray(chat.messages) ? chat.messages : []
  const latest = recordOrEmpty(chat.lastMessage ?? first)
  // The latest message may come with only its text and time: give it a placeholder id.
  const message = mapServerMessage({ ...latest, id: latest.id ?? 'latest' }, conversation, me)
  const hasMessage = latest.content !== undefined || latest.deletedAt
  if (!hasMessage || !message) return undefined
  const { id, content, isOwn, createdAt: at, senderId } = message
  const oldPreview = conversation.lastMessagePreview
  const isSameMessage = oldPreview?.at === at && (latest.id === undefined || oldPreview.id === id)
  if (!isSameMessage) return { id, content, isOwn, at }
  // Keep what is known of this message: the response may lack its id, sender and deletion.
  return {
    id: oldPreview.id,
    content: oldPreview.content.kind === 'deleted' ? oldPreview.content : content,
    isOwn: senderId ? isOwn : oldPreview.isOwn,
    at,
  }
}

/**
 * Parses a server chat as seen by the signed-in user `me`. `stored` fills in missing fields, except
 * for the status. `undefined` if the chat has no id or nobody on the other side.
 */
export function mapServerConversation(
  value: unknown,
  me: string,
  stored?: Partial<Conversation>,
): Conversation | undefined {
  const chat = recordOrEmpty(value)
  const { viewer, peer } = identifySides(chat, me)
  const [participant] = Array.isArray(chat.participants) ? chat.participants : []
  const user = peer.userId ? peer.user : recordOrEmpty(participant)
  const peerUserId = peer.userId || trimText(user.user_id)
  const chatId = trimText(chat.id)
  if (!me || !peerUserId || !chatId) return undefined

  const senderPageId = parsePageId(viewer.pageId) ?? stored?.senderPageId
  const targetPageId = peer.pageId || stored?.targetPageId
  // If the server leaves out the page's name, keep the stored one; never show its owner's.
  const isPageNamed = trimText(peer.page.name) !== ''
  const profile = !targetPageId ? user : isPageNamed || !stored ? peer.page : {}
  const status = STATUSES[trimText(chat.status)] ?? 'inbox'
  const requesterId = trimText(chat.requestedById)
  const isOutgoing = requesterId ? requesterId === me : stored?.requestDirection === 'outgoing'
  const directions = {
    requested: isOutgoing ? 'outgoing' : 'incoming',
    // Unblocking can restore a message request, so keep who sent it.
    blocked: stored?.requestDirection,
    inbox: undefined,
  } as const
  const conversation: Conversation = {
    ...stored,
    id: stored?.id ?? buildConversationId(peerUserId, targetPageId, senderPageId),
    chatId,
    peerUserId,
    targetPageId,
    senderPageId,
    // `profile` is never the owner of a page: who runs it is private.
    peerName: parseName(profile.name) || stored?.peerName || '',
    peerUsername: trimText(profile.username) || stored?.peerUsername,
    peerAvatar: trimText(profile.image) || stored?.peerAvatar,
    peerVerified: Boolean(profile.is_verified ?? stored?.peerVerified),
    status,
    requestDirection: directions[status],
    isFriend: stored?.isFriend ?? status === 'inbox',
    allowMessagesFrom: normalizePermission(user.allow_messages_from ?? stored?.allowMessagesFrom),
    unreadCount: stored?.unreadCount ?? 0,
    lastSeenAt: normalizeMessageTimestamp(user.last_active_at) ?? stored?.lastSeenAt,
  }
  return applyPreview(conversation, readPreview(chat, conversation, me), chat.unreadCount)
}

/**
 * Updates the latest message and the unread count. Ignores a response that is older than the newest
 * known message, and an unread count from before the user read the chat.
 */
function applyPreview(
  conversation: Conversation,
  latest: MessagePreview | undefined,
  serverUnreadCount: unknown,
): Conversation {
  const { lastMessagePreview: oldPreview, readUpTo = '' } = conversation
  if (!latest || (oldPreview && oldPreview.at > latest.at)) return conversation
  const count = latest.at <= readUpTo ? 0 : Number(serverUnreadCount ?? conversation.unreadCount)
  return { ...conversation, lastMessagePreview: latest, unreadCount: Math.max(0, count) || 0 }
}
