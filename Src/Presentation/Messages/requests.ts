import type { Conversation } from '@/Services/Messages/records'
import { latestOf } from './messageTexts'

/** Whether the chat is a message request of the given `direction` and has at least one message. */
export const isRequest = (
  conversation: Conversation,
  direction: Conversation['requestDirection'],
): boolean =>
  conversation.status === 'requested' &&
  conversation.requestDirection === direction &&
  latestOf(conversation) !== undefined
