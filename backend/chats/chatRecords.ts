import { Records } from '../frame/records'
import type { Chat, Message, Party } from './chat'

/** All chats and their messages. */
export class Chats {
  readonly chats = new Records<Chat>('chat')
  readonly messages = new Records<Message>('message')
  private count = 0

  /** An unused id: digits if `isV1`, else 24 hexadecimal characters. */
  newIds(isV1: boolean): { id: string; number: number } {
    this.count += 1
    const number = 70_000 + this.count
    return { number, id: isV1 ? String(number) : number.toString(16).padStart(24, '65a1') }
  }

  addChat(parties: { a: Party; b: Party }, accepted: boolean, isV1: boolean): Chat {
    const { id } = this.newIds(isV1)
    const zeros = { a: 0, b: 0 }
    return this.chats.add({
      id,
      ...parties,
      accepted,
      blockedBy: new Set(),
      lastReadNumber: { ...zeros },
      lastDeliveredNumber: { ...zeros },
    })
  }

  addMessage(
    chat: Chat,
    message: Pick<Message, 'side' | 'sender' | 'content' | 'created_at'>,
  ): Message {
    const ids = this.newIds(isV1Id(chat.id))
    // Writing a message marks the earlier ones as read.
    chat.lastReadNumber[message.side] = ids.number
    chat.lastDeliveredNumber[message.side] = ids.number
    return this.messages.add({ ...ids, chat: chat.id, ...message })
  }

  /** The chat's messages, newest first. */
  messagesNewestFirst(chat: Chat): Message[] {
    return this.messages.where((message) => message.chat === chat.id).reverse()
  }
}

export const isV1Id = (id: string) => /^\d+$/.test(id)
