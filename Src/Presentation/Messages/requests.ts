import type { Conversation } from '@/Services/Messages/records'
import { newestMessageOf } from './messageTexts'

/** Whether the chat is a message request of the given `direction` and has at least one message. */
export const isMessageRequest = (
  conversation: Conversation,
  direction: Conversation['requestDirection'],
): boolean =>
  conversation.status === 'requested' &&
  conversation.requestDirection === direction &&
  newestMessageOf(conversation) !== undefined
