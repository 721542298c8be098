import type { Conversation, ThreadMessage } from './records'
import type { Thread } from './threadMerge'

/** Thrown when the other side does not accept messages. */
export class MessagesDisabled extends Error {
  override message = 'MESSAGES_DISABLED'
}

type Participants = Pick<Conversation, 'isFriend' | 'targetPageId' | 'senderPageId'>

/** A new chat starts as a message request, unless the two are friends or one side is a page. */
export const initialStatus = ({
  isFriend,
  targetPageId,
  senderPageId,
}: Participants): Pick<Conversation, 'status' | 'requestDirection'> =>
  isFriend || targetPageId !== undefined || senderPageId !== undefined
    ? { status: 'inbox', requestDirection: undefined }
    : { status: 'requested', requestDirection: 'outgoing' }

/** What the viewer's side may write in a chat at the moment. */
export type WritePermission =
  | 'everything'
  /** One message, without a photo, to request the chat. */
  | 'request'
  /** The request was written, and the other side has not accepted it yet. */
  | 'nothingYet'
  /** The other side sent a request, which has to be accepted first. */
  | 'onceAccepted'
  | 'onceUnblocked'

export function getWritePermission(
  { status, requestDirection, lastMessagePreview }: Conversation,
  { sent, waiting }: Pick<Thread, 'sent' | 'waiting'>,
): WritePermission {
  if (status === 'blocked') return 'onceUnblocked'
  if (status === 'inbox') return 'everything'
  const isEmpty = !sent.length && !lastMessagePreview
  if (requestDirection === 'outgoing') return isEmpty && !waiting.length ? 'request' : 'nothingYet'
  // The other side requested the chat without writing: the user's first message accepts it.
  return isEmpty ? 'everything' : 'onceAccepted'
}

/**
 * Whether this is the only message of the user's own request. If they delete it, they cannot write
 * another one until the other side accepts.
 */
export const isOnlyRequestMessage = (
  { status, requestDirection }: Conversation,
  { sent }: Pick<Thread, 'sent'>,
  message: ThreadMessage,
): boolean =>
  status === 'requested' &&
  requestDirection === 'outgoing' &&
  sent.some(({ key }) => key === message.key) &&
  sent.every(({ key, content }) => key === message.key || content.kind === 'deleted')

/** Whether queued messages of a conversation may be sent now. */
export const canSendQueued = (
  conversation: Conversation,
  thread: Pick<Thread, 'sent' | 'waiting'>,
) => !['onceAccepted', 'onceUnblocked'].includes(getWritePermission(conversation, thread))
