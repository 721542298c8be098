import { pagesOf } from '../world/pages'
import { peopleOf } from '../world/people'
import { relationsOf } from '../world/relations'
import type { World } from '../world/world'
import { type Chat, type Message, otherSide, type Party, type Side } from './chat'
import { chatsOf, countUnread, isAccepted, isBlockedBy } from './chats'

const serializePage = (world: World, { page }: Party) => {
  const pageRecord = pagesOf(world).pages.find(page)
  if (!pageRecord) return undefined
  const { id, name, username, image, is_verified } = pageRecord
  return { id, name, username, image, is_verified }
}

function serializeUser(world: World, party: Party, viewer: Party) {
  const person = peopleOf(world).get(party.person)
  const { user_id, name, username, image, is_verified, allow_messages_from } = person
  const isBlocked = relationsOf(world).areBlocked(person.id, viewer.person)
  const last_active_at = isBlocked ? undefined : person.last_active_at
  return { user_id, name, username, image, is_verified, last_active_at, allow_messages_from }
}

/** A message as `side` sees it. Without `side`, as in socket events, it is sent as unread. */
export function serializeMessage(world: World, chat: Chat, message: Message, side?: Side) {
  const { user_id, name, image, is_verified } = peopleOf(world).get(message.sender)
  const senderPage = serializePage(world, chat[message.side])
  const isReadBy = (reader: Side) => message.number <= chat.read[reader]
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

export function statusOf(world: World, chat: Chat, side: Side): 'BLOCKED' | 'REQUESTED' | 'ACTIVE' {
  if (isBlockedBy(world, chat, side)) return 'BLOCKED'
  return isAccepted(world, chat) ? 'ACTIVE' : 'REQUESTED'
}

export function serializeChat(world: World, chat: Chat, side: Side) {
  const messages = chatsOf(world).messagesIn(chat)
  const [last] = messages
  return {
    id: chat.id,
    status: statusOf(world, chat, side),
    requestedById: isAccepted(world, chat) ? undefined : peopleOf(world).get(chat.a.person).user_id,
    userA: serializeUser(world, chat.a, chat[side]),
    userB: serializeUser(world, chat.b, chat[side]),
    userAPageId: chat.a.page,
    userBPageId: chat.b.page,
    userAPage: serializePage(world, chat.a),
    userBPage: serializePage(world, chat.b),
    lastMessage: last && serializeMessage(world, chat, last, side),
    unreadCount: countUnread(messages, chat, side),
  }
}
