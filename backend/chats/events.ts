import { roomOf } from '../frame/sockets'
import { markNoticesRead, notify } from '../notifications/notices'
import { peopleOf } from '../world/people'
import type { World } from '../world/world'
import { type Chat, otherSide, type Side } from './chat'
import { chatsOf, countUnread, membersOf } from './chats'
import { serializeMessage } from './serialize'

const personRooms = (world: World, chat: Chat) =>
  [chat.a, chat.b].flatMap((party) => membersOf(world, party)).map(roomOf.person)

/** Sends a socket event to the people of both sides. `causedBy`: `id` of a person. */
export function emitToChat(
  world: World,
  chat: Chat,
  event: string,
  payload: object,
  causedBy: number,
) {
  world.services.emit([roomOf.chat(chat.id), ...personRooms(world, chat)], event, payload, causedBy)
}

export function markDelivered(
  world: World,
  chat: Chat,
  side: Side,
  reader: number,
  messageId?: string,
) {
  const [last] = chatsOf(world).messagesIn(chat)
  if (!last || chat.delivered[side] >= last.number) return
  chat.delivered[side] = last.number
  const deliveredToUserId = peopleOf(world).get(reader).user_id
  emitToChat(
    world,
    chat,
    'message_delivered',
    { chatId: chat.id, deliveredToUserId, messageId },
    reader,
  )
}

/** Adds a message from this side to the chat, and sends its socket events and notifications. */
export function writeMessage(
  world: World,
  chat: Chat,
  side: Side,
  sender: number,
  content: string,
) {
  const created_at = new Date().toISOString()
  const message = chatsOf(world).addMessage(chat, { side, sender, content, created_at })
  emitToChat(world, chat, 'new_message', serializeMessage(world, chat, message), sender)
  const party = chat[otherSide(side)]
  for (const id of membersOf(world, party)) {
    const reader = peopleOf(world).get(id)
    if (reader.online) markDelivered(world, chat, otherSide(side), id, message.id)
    notify(world, reader, {
      type: 'MESSAGE',
      actor: sender,
      actingPage: chat[side].page,
      chat: chat.id,
    })
  }
  return message
}

/** Marks all messages of the chat as read by this side. */
export function markRead(world: World, chat: Chat, side: Side, reader: number) {
  const all = chatsOf(world).messagesIn(chat)
  const unread = countUnread(all, chat, side)
  chat.read[side] = all[0]?.number ?? 0
  markNoticesRead(world, chat.id, membersOf(world, chat[side]))
  const readByUserId = peopleOf(world).get(reader).user_id
  if (unread) emitToChat(world, chat, 'messages_read', { chatId: chat.id, readByUserId }, reader)
}
