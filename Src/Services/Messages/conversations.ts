import { isFinalRefusal } from '@/Core/Network'
import { recordOrEmpty } from '@/Core/parsers'
import { normalizePermission } from '@/Core/person'
import type { Id } from '@/Core/types'
import { optimisticUpdate } from '@/Services/optimisticUpdate'
import { isByAuthor } from '@/Services/Posts/lists/listChanges'
import { restoreInLists } from '@/Services/Posts/lists/postLists'
import { authorKey } from '@/Services/Posts/reading/postAuthor'
import { acceptChatRequest, blockChat, markChatMessagesRead, unblockChat } from './chatCalls'
import { mergeNewChat, pickStatusFields, recordStatusChange, tickLogicalClock } from './mergeChats'
import { type MessageStore, messageStore } from './messageStore'
import { flushPendingMessagesForConversation } from './outbox'
import type { Conversation } from './records'
import { buildConversationId, mapServerConversation } from './serverChat'
import { ensureChatId, fetchOrCreateChat } from './threadPages'
import { initialStatus, MessagesDisabled } from './whoMayWrite'

/** The person or page to write to, with what the caller knows about them. */
export interface ConversationPeer {
  /** The other user; for a page, its owner. */
  userId: Id
  targetPageId?: Id
  /** The chat starts as an ordinary one, not as a message request. */
  preferInbox?: boolean
  name?: string
  username?: string
  image?: string | null
  isVerified?: boolean
  friendshipStatus?: string
  allowMessagesFrom?: string
}

/** How long to wait for the server before the conversation is opened without it. */
const SERVER_TIMEOUT_MS = 1500

function newConversation(
  { userId, targetPageId, preferInbox, friendshipStatus, ...peer }: ConversationPeer,
  senderPageId?: number,
): Conversation {
  const peerUserId = String(userId)
  const peerPageId = targetPageId === undefined ? undefined : String(targetPageId)
  const isFriend = friendshipStatus === 'friends'
  const pageIds = { targetPageId: peerPageId, senderPageId }
  return {
    id: buildConversationId(peerUserId, peerPageId, senderPageId),
    peerUserId,
    ...pageIds,
    peerName: peer.name ?? '',
    peerUsername: peer.username,
    peerAvatar: peer.image ?? undefined,
    peerVerified: Boolean(peer.isVerified),
    ...initialStatus({ ...pageIds, isFriend: preferInbox || isFriend }),
    isFriend,
    allowMessagesFrom: normalizePermission(peer.allowMessagesFrom),
    unreadCount: 0,
    connectedAt: new Date().toISOString(),
  }
}

/** Updates a stored conversation with the caller's newer data about the other side. */
function updatePeer(stored: Conversation, peer: ConversationPeer): Conversation {
  const isFriend = peer.friendshipStatus === 'friends'
  return {
    ...stored,
    peerName: peer.name || stored.peerName,
    peerUsername: peer.username ?? stored.peerUsername,
    peerAvatar: peer.image ?? stored.peerAvatar,
    peerVerified: peer.isVerified ?? stored.peerVerified,
    isFriend: peer.friendshipStatus ? isFriend : stored.isFriend,
    // They may have become friends since the message request: friends can chat without one.
    ...(isFriend && stored.status === 'requested' && initialStatus({ isFriend })),
  }
}

/**
 * Finds or creates the conversation with a person or page. If the server does not respond in time,
 * it is created only on this phone. `senderPageId`: the user's page to write as. Throws
 * `MessagesDisabled`, or the error if the server refuses.
 */
export async function ensureMessageConversation({
  peer,
  senderPageId,
}: {
  peer: ConversationPeer
  senderPageId?: number
}): Promise<Conversation> {
  const store = messageStore()
  const draft = newConversation(peer, senderPageId)
  const stored = store.getConversationById(draft.id)
  if (stored) return store.upsertConversation(updatePeer(stored, peer))
  if (draft.allowMessagesFrom === 'NO_ONE') throw new MessagesDisabled()

  const requestedAt = tickLogicalClock()
  const timeout = new Promise<undefined>((resolve) => setTimeout(resolve, SERVER_TIMEOUT_MS))
  try {
    const chat = await Promise.race([fetchOrCreateChat(store, draft), timeout])
    const conversation = mergeNewChat(store, chat, requestedAt, draft)
    if (conversation) return conversation
  } catch (error) {
    if (isFinalRefusal(error)) {
      // When writing as a page, a 403 can also mean that the user may not write for it any more.
      const isDisabled = error.statusCode === 403 && senderPageId === undefined
      throw isDisabled ? new MessagesDisabled() : error
    }
  }
  return store.upsertConversation(draft)
}

type StatusFields = ReturnType<typeof pickStatusFields>

/** Accepts, blocks or unblocks a chat optimistically: reverts its status if that fails. */
async function changeStatus(
  conversationId: string,
  nextStatus: (conversation: Conversation) => StatusFields,
  callServer: typeof acceptChatRequest,
): Promise<void> {
  const store = messageStore()
  const conversationBefore = store.getConversationById(conversationId)
  if (!conversationBefore) return
  await optimisticUpdate<StatusFields>({
    key: `conversation ${conversationId}`,
    before: pickStatusFields(conversationBefore),
    after: nextStatus(conversationBefore),
    show(fields) {
      recordStatusChange(store, conversationId)
      store.change(conversationId, (current) => ({ ...current, ...fields }))
    },
    async send() {
      const parseStatus = (chat: unknown) => {
        const response = recordOrEmpty(chat)
        // The response may lack the participants, which `mapServerConversation` needs.
        const participants = response.status
          ? [{ user_id: conversationBefore.peerUserId }]
          : undefined
        const current = store.getConversationById(conversationId)
        const parsed = mapServerConversation({ participants, ...response }, store.me, current)
        return parsed && pickStatusFields(parsed)
      }
      // Whether a response shows the change, not the old status. After a block it has to be
      // "blocked": any other status may be an old one that this phone did not know.
      const showsChange = ({ status }: StatusFields) =>
        callServer === blockChat ? status === 'blocked' : status !== conversationBefore.status
      const chatId = await ensureChatId(store, conversationId)
      const reloadStatus = async () =>
        parseStatus(
          await fetchOrCreateChat(store, { ...conversationBefore, chatId }).catch(() => {}),
        )
      try {
        const response = await callServer(chatId)
        const reportedStatus = recordOrEmpty(response).status ? parseStatus(response) : undefined
        if (!reportedStatus || showsChange(reportedStatus)) return reportedStatus
        // Still blocked after unblocking: reload the chat, to see whether the response was stale or
        // the other side has blocked it too.
        return callServer === unblockChat ? ((await reloadStatus()) ?? reportedStatus) : undefined
      } catch (error) {
        if (isFinalRefusal(error)) throw error
        // The response may be lost although the server has made the change.
        const reportedStatus = await reloadStatus()
        if (!reportedStatus || !showsChange(reportedStatus)) throw error
        return reportedStatus
      }
    },
  })
  recordStatusChange(store, conversationId, Date.now())
  // Queued messages may be allowed to go out after this change.
  void flushPendingMessagesForConversation(store, conversationId)
}

/** Clears a page's chats and queue from the phone, once the user may not write for it any more. */
export function forgetChatsOfPage(pageId: number): void {
  const store = messageStore()
  for (const { id, senderPageId } of store.getCachedConversations()) {
    if (senderPageId !== pageId) continue
    for (const message of store.getCachedMessages(id).waiting)
      store.dispatch(id, { type: 'withdrawn', id: message.id })
    store.remove(id)
  }
}

const isBetweenPeople = ({ targetPageId, senderPageId }: Conversation) =>
  !targetPageId && senderPageId === undefined

/** Marks the chat with a person as blocked after they were blocked elsewhere in the app. */
export function markPersonBlocked(userId: string): void {
  const store = messageStore()
  for (const conversation of store.getCachedConversations()) {
    const { id, peerUserId, status } = conversation
    const isWithUser = peerUserId === userId && isBetweenPeople(conversation)
    if (!isWithUser || status === 'blocked') continue
    recordStatusChange(store, id, Date.now())
    store.change(id, (current) => ({ ...current, status: 'blocked', previousStatus: status }))
  }
}

export const acceptMessageRequestAsync = (conversationId: string): Promise<void> =>
  changeStatus(
    conversationId,
    () => ({ status: 'inbox', previousStatus: undefined, requestDirection: undefined }),
    acceptChatRequest,
  )

export async function setConversationBlockedAsync(
  conversationId: string,
  blocked: boolean,
): Promise<void> {
  if (blocked) {
    return changeStatus(
      conversationId,
      ({ status, previousStatus, requestDirection }) => ({
        status: 'blocked',
        previousStatus: status === 'blocked' ? previousStatus : status,
        requestDirection,
      }),
      blockChat,
    )
  }
  await changeStatus(
    conversationId,
    ({ previousStatus = 'inbox', requestDirection }) => ({
      status: previousStatus,
      previousStatus: undefined,
      requestDirection,
    }),
    unblockChat,
  )
  const conversation = messageStore().getConversationById(conversationId)
  if (!conversation || !isBetweenPeople(conversation)) return
  // Unblocking a chat also unblocks the person: put their posts back into the lists.
  const author = authorKey({ userId: conversation.peerUserId })
  restoreInLists(author, isByAuthor(author))
}

/** Shortest time between two calls that mark a chat as read: new messages can share one call. */
const MARK_INTERVAL_MS = 1500

const markReadCalls = new WeakMap<MessageStore, Map<string, 'once' | 'again'>>()

/**
 * Whether the thread is up to date: loaded since connecting, or with all unread messages cached.
 */
function isThreadUpToDate(
  { connectionState, getCachedMessages }: MessageStore,
  { id, unreadCount, lastMessagePreview }: Conversation,
): boolean {
  if (connectionState.loadedThreads.has(id)) return true
  const { sent } = getCachedMessages(id)
  const hasNewest = (sent[0]?.createdAt ?? '') >= (lastMessagePreview?.at ?? '')
  const unread = sent.filter(
    ({ isOwn, isRead, content }) => !isOwn && !isRead && content.kind !== 'deleted',
  )
  return hasNewest && unread.length >= unreadCount
}

/**
 * Marks a chat as read, on this phone and at the server, if its thread is up to date. Not a request
 * or a blocked chat: the other side must not learn that it was read.
 */
export async function markConversationRead(conversationId: string): Promise<void> {
  const store = messageStore()
  const conversation = store.getConversationById(conversationId)
  if (conversation?.status !== 'inbox') return
  const { chatId, lastMessagePreview, unreadCount, readUpTo } = conversation
  const isUnread = store
    .getCachedMessages(conversationId)
    .sent.some(({ isOwn, isRead }) => !isOwn && !isRead)
  if ((!unreadCount && !isUnread) || !isThreadUpToDate(store, conversation)) return
  if (unreadCount || readUpTo !== lastMessagePreview?.at) {
    store.change(conversationId, (current) => ({
      ...current,
      unreadCount: 0,
      readUpTo: lastMessagePreview?.at,
    }))
  }
  if (!chatId) return

  const runningCalls = markReadCalls.get(store) ?? new Map<string, 'once' | 'again'>()
  markReadCalls.set(store, runningCalls)
  const isRunning = runningCalls.has(conversationId)
  runningCalls.set(conversationId, isRunning ? 'again' : 'once')
  if (isRunning) return
  try {
    do {
      runningCalls.set(conversationId, 'once')
      await markChatMessagesRead(chatId)
      store.dispatch(conversationId, { type: 'readHere' })
      await new Promise((resolve) => setTimeout(resolve, MARK_INTERVAL_MS))
    } while (runningCalls.get(conversationId) === 'again' && !store.isSignedOut())
  } catch (error) {
    // Tried again when the user next views the chat, or when the chat list is loaded.
    console.warn('Marking a chat as read failed:', error)
  } finally {
    runningCalls.delete(conversationId)
  }
}
