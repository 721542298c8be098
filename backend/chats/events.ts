import { roomOf } from '../frame/sockets'
import { markNoticesRead, notify } from '../notifications/notices'
import { peopleOf } from '../state/people'
import type { ServerState } from '../state/serverState'
import { type Chat, otherSide, type Side } from './chat'
import { chatsOf, countUnread, memberIdsOf } from './chats'
import { serializeMessage } from './serialize'

const personRooms = (state: ServerState, chat: Chat) =>
  [chat.a, chat.b].flatMap((party) => memberIdsOf(state, party)).map(roomOf.person)

/** Sends an event to both sides, but not to people who have blocked `causedById` or vice versa. */
export function emitToChat(
  state: ServerState,
  chat: Chat,
  event: string,
  payload: object,
  causedById: number,
) {
  state.services.emit(
    [roomOf.chat(chat.id), ...personRooms(state, chat)],
    event,
    payload,
    causedById,
  )
}

/** Marks all messages of the chat as delivered to this side. */
export function markDelivered(
  state: ServerState,
  chat: Chat,
  side: Side,
  receiverId: number,
  messageId?: string,
) {
  const [lastMessage] = chatsOf(state).messagesNewestFirst(chat)
  if (!lastMessage || chat.lastDeliveredNumber[side] >= lastMessage.number) return
  chat.lastDeliveredNumber[side] = lastMessage.number
  const deliveredToUserId = peopleOf(state).get(receiverId).user_id
  emitToChat(
    state,
    chat,
    'message_delivered',
    { chatId: chat.id, deliveredToUserId, messageId },
    receiverId,
  )
}

/** Adds a message from this side to the chat, and sends its socket events and notifications. */
export function writeMessage(
  state: ServerState,
  chat: Chat,
  side: Side,
  senderId: number,
  content: string,
) {
  const created_at = new Date().toISOString()
  const message = chatsOf(state).addMessage(chat, { side, sender: senderId, content, created_at })
  emitToChat(state, chat, 'new_message', serializeMessage(state, chat, message), senderId)
  const otherParty = chat[otherSide(side)]
  for (const id of memberIdsOf(state, otherParty)) {
    const recipient = peopleOf(state).get(id)
    if (recipient.online) markDelivered(state, chat, otherSide(side), id, message.id)
    notify(state, recipient, {
      type: 'MESSAGE',
      actor: senderId,
      actingPage: chat[side].page,
      chat: chat.id,
    })
  }
  return message
}

/** Marks all messages of the chat as read by this side. */
export function markRead(state: ServerState, chat: Chat, side: Side, readerId: number) {
  const all = chatsOf(state).messagesNewestFirst(chat)
  const unread = countUnread(all, chat, side)
  chat.lastReadNumber[side] = all[0]?.number ?? 0
  markNoticesRead(state, chat.id, memberIdsOf(state, chat[side]))
  const readByUserId = peopleOf(state).get(readerId).user_id
  if (unread) emitToChat(state, chat, 'messages_read', { chatId: chat.id, readByUserId }, readerId)
}
