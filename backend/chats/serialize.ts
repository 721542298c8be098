/*
 * Turns chats and messages into the objects that clients get, as one side of the chat sees them.
 * The status, the read flags and the unread count depend on that side, while names and pictures
 * are looked up afresh on each call. serializeChat puts the parts together, with the newest
 * message coming from serializeMessage.
 */
import { pagesOf } from '../state/pages'
import { peopleOf } from '../state/people'
import { relationsOf } from '../state/relations'
import type { ServerState } from '../state/serverState'
import { type Chat, type Message, otherSide, type Party, type Side } from './chat'
import { chatsOf, countUnread, isAccepted, isBlockedBy } from './chats'

const serializePartyPage = (state: ServerState, { page }: Party) => {
  const pageRecord = pagesOf(state).pages.find(page)
  if (!pageRecord) return undefined
  const { id, name, username, image, is_verified } = pageRecord
  return { id, name, username, image, is_verified }
}

function serializeUser(state: ServerState, party: Party, viewer: Party) {
  const person = peopleOf(state).get(party.person)
  const { user_id, name, username, image, is_verified, allow_messages_from } = person
  const isBlocked = relationsOf(state).areBlocked(person.id, viewer.person)
  // Hides when the person was last active if there is a block between the two.
  const last_active_at = isBlocked ? undefined : person.last_active_at
  return { user_id, name, username, image, is_verified, last_active_at, allow_messages_from }
}

/** A message as `side` sees it. Without `side`, as in socket events, it is sent as unread. */
export function serializeMessage(state: ServerState, chat: Chat, message: Message, side?: Side) {
  const { user_id, name, image, is_verified } = peopleOf(state).get(message.sender)
  // The sender is the person who wrote and the page comes from the side they wrote for, so a
  // helper's message carries both.
  const senderPage = serializePartyPage(state, chat[message.side])
  // Each side stores just the highest number it has read: with 7, messages 1 to 7 are read and 8
  // is not.
  const isReadBy = (reader: Side) => message.number <= chat.lastReadNumber[reader]
  return {
    id: message.id,
    chatId: chat.id,
    content: message.deleted_at ? '' : message.content,
    senderId: user_id,
    sender: { user_id, name, image, is_verified },
    senderPageId: senderPage?.id,
    senderPage,
    viewerRead: side !== undefined && (message.side === side || isReadBy(side)),
    recipientRead: side !== undefined && isReadBy(otherSide(message.side)),
    createdAt: message.created_at,
    editedAt: message.edited_at,
    deletedAt: message.deleted_at,
    reactions: [],
  }
}

export function statusOf(
  state: ServerState,
  chat: Chat,
  side: Side,
): 'BLOCKED' | 'REQUESTED' | 'ACTIVE' {
  // Tested first, so a request that this side has blocked counts as blocked, not as requested.
  if (isBlockedBy(state, chat, side)) return 'BLOCKED'
  return isAccepted(state, chat) ? 'ACTIVE' : 'REQUESTED'
}

export function serializeChat(state: ServerState, chat: Chat, side: Side) {
  const messages = chatsOf(state).messagesNewestFirst(chat)
  // Undefined in a chat without messages, and the lastMessage of the answer is then undefined as
  // well.
  const [lastMessage] = messages
  return {
    id: chat.id,
    status: statusOf(state, chat, side),
    requestedById: isAccepted(state, chat) ? undefined : peopleOf(state).get(chat.a.person).user_id,
    userA: serializeUser(state, chat.a, chat[side]),
    userB: serializeUser(state, chat.b, chat[side]),
    userAPageId: chat.a.page,
    userBPageId: chat.b.page,
    userAPage: serializePartyPage(state, chat.a),
    userBPage: serializePartyPage(state, chat.b),
    lastMessage: lastMessage && serializeMessage(state, chat, lastMessage, side),
    unreadCount: countUnread(messages, chat, side),
  }
}
