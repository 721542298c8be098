import type { Conversation } from '@/Services/Messages/records'
import { latestOf } from './messageTexts'

/** Whether somebody has asked for this chat. Who has only opened it and written nothing has not. */
export const isRequest = (
  conversation: Conversation,
  direction: Conversation['requestDirection'],
): boolean =>
  conversation.status === 'requested' &&
  conversation.requestDirection === direction &&
  latestOf(conversation) !== undefined
