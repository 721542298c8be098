import type { Conversation, ThreadMessage } from './records'
import type { Thread } from './threadMerge'

/** The other side takes no messages. */
export class MessagesDisabled extends Error {
  override message = 'MESSAGES_DISABLED'
}

type Sides = Pick<Conversation, 'isFriend' | 'targetPageId' | 'senderPageId'>

/** Between people who are no friends a chat begins as a request. A page takes everybody's messages. */
export const firstStanding = ({
  isFriend,
  targetPageId,
  senderPageId,
}: Sides): Pick<Conversation, 'status' | 'requestDirection'> =>
  isFriend || targetPageId !== undefined || senderPageId !== undefined
    ? { status: 'inbox', requestDirection: undefined }
    : { status: 'requested', requestDirection: 'outgoing' }

/** What this side of a chat may write now. */
export type WritePermission =
  | 'everything'
  /** A single message asks for the chat, without a photo. */
  | 'request'
  /** It has been written, and waits for an answer. */
  | 'nothingYet'
  /** The other side has asked, and waits for this one. */
  | 'onceAccepted'
  | 'onceUnblocked'

export function writePermission(
  { status, requestDirection, lastMessagePreview }: Conversation,
  { sent, waiting }: Pick<Thread, 'sent' | 'waiting'>,
): WritePermission {
  if (status === 'blocked') return 'onceUnblocked'
  if (status === 'inbox') return 'everything'
  const isEmpty = !sent.length && !lastMessagePreview
  if (requestDirection === 'outgoing') return isEmpty && !waiting.length ? 'request' : 'nothingYet'
  // The other side has opened the chat and written nothing: whoever does so first accepts it by that.
  return isEmpty ? 'everything' : 'onceAccepted'
}

/** Whether this is all that the other side was asked with: nobody can write another until they accept. */
export const isWholeRequest = (
  { status, requestDirection }: Conversation,
  { sent }: Pick<Thread, 'sent'>,
  message: ThreadMessage,
): boolean =>
  status === 'requested' &&
  requestDirection === 'outgoing' &&
  sent.some(({ key }) => key === message.key) &&
  sent.every(({ key, content }) => key === message.key || content.kind === 'deleted')

/** Whether what waits on this phone may go out now. */
export const mayGoOut = (conversation: Conversation, thread: Pick<Thread, 'sent' | 'waiting'>) =>
  !['onceAccepted', 'onceUnblocked'].includes(writePermission(conversation, thread))
