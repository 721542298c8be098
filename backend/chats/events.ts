import { roomOf } from '../frame/sockets'
import { notify, readNoticesOf } from '../notifications/notices'
import { peopleOf } from '../world/people'
import type { World } from '../world/world'
import { type Chat, otherSide, type Side } from './chat'
import { chatsOf, peopleOn, unreadOf } from './chats'
import { showMessage } from './show'

const personRooms = (world: World, chat: Chat) =>
  [chat.a, chat.b].flatMap((party) => peopleOn(world, party)).map(roomOf.person)

/** Sends a socket event to the people of both sides. `by`: `id` of the person who caused it. */
export function tell(world: World, chat: Chat, event: string, payload: object, by: number) {
  world.outside.emit([roomOf.chat(chat.id), ...personRooms(world, chat)], event, payload, by)
}

export function noteDelivery(
  world: World,
  chat: Chat,
  side: Side,
  reader: number,
  messageId?: string,
) {
  const [last] = chatsOf(world).in(chat)
  if (!last || chat.delivered[side] >= last.number) return
  chat.delivered[side] = last.number
  const deliveredToUserId = peopleOf(world).get(reader).user_id
  tell(world, chat, 'message_delivered', { chatId: chat.id, deliveredToUserId, messageId }, reader)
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
  const message = chatsOf(world).write(chat, { side, sender, content, created_at })
  tell(world, chat, 'new_message', showMessage(world, chat, message), sender)
  const party = chat[otherSide(side)]
  for (const id of peopleOn(world, party)) {
    const reader = peopleOf(world).get(id)
    if (reader.online) noteDelivery(world, chat, otherSide(side), id, message.id)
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
export function readAll(world: World, chat: Chat, side: Side, reader: number) {
  const all = chatsOf(world).in(chat)
  const unread = unreadOf(all, chat, side)
  chat.read[side] = all[0]?.number ?? 0
  readNoticesOf(world, chat.id, peopleOn(world, chat[side]))
  const readByUserId = peopleOf(world).get(reader).user_id
  if (unread) tell(world, chat, 'messages_read', { chatId: chat.id, readByUserId }, reader)
}
