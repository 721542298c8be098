import { API_ENDPOINTS, RequestError } from '@/Core/Network'
import { listOrEmpty, recordOrEmpty } from '@/Core/parsers'
import type { Id } from '@/Core/types'
import type { FilePart } from '@/Platform/files/files.types'
import { buildFormData } from '@/Services/buildFormData'
import { server } from '@/Services/server'
import type { ConversationStatus } from './records'
import { trimText } from './serverMessage'

/** Two versions of the API offer the same calls. Each has its own format of ids. */
const v1 = API_ENDPOINTS.chats
const v2 = API_ENDPOINTS.v2.chats
type Paths = { [Name in keyof typeof v1]: (typeof v1)[Name] | (typeof v2)[Name] }

const UPLOAD_LIMIT_MS = 60_000

/**
 * Whether to try the other version of the API. If the call must not run twice (`isRepeatable` is
 * false), only after a "not found".
 */
function shouldFallbackToV1(error: unknown, isRepeatable: boolean): boolean {
  const { statusCode = 0, message = '' } = error instanceof RequestError ? error : {}
  if (statusCode === 404 || /\b(not found|cannot|404)\b/i.test(message)) return true
  return isRepeatable && (statusCode >= 500 || /invalid encrypted/i.test(message))
}

/** Calls version 2 of the API. After errors that the version may explain, calls version 1. */
async function withChatFallback<T>(
  call: (paths: Paths) => Promise<T>,
  isRepeatable = true,
): Promise<T> {
  for (const paths of [v2, v1]) {
    try {
      return await call(paths)
    } catch (error) {
      if (!shouldFallbackToV1(error, isRepeatable)) throw error
    }
  }
  // Both versions failed: try v2 again, so that the caller gets its error.
  return call(v2)
}

/** Calls the version of the API whose ids have this format. If neither has, tries both. */
function withChatFallbackForId<T>(
  id: string,
  call: (paths: Paths) => Promise<T>,
  isRepeatable = true,
) {
  if (/^\d+$/.test(id)) return call(v1)
  if (/^[0-9a-f]{24}$/i.test(id)) return call(v2)
  return withChatFallback(call, isRepeatable)
}

/** The chat or message in a response; `undefined` if it has no id. */
const undefinedIfNoId = (raw: unknown): unknown =>
  trimText(recordOrEmpty(raw).id) ? raw : undefined

/**
 * If a response lacks `hasMore`, this many entries suggest that more follow, even if `limit` was
 * higher: the server may cap it.
 */
const FULL_PAGE = 20

const mayHaveMore = (hasMore: unknown, received: number, limit: number): boolean =>
  typeof hasMore === 'boolean' ? hasMore : received >= Math.min(limit, FULL_PAGE)

const finiteNumber = (value: unknown): number | undefined =>
  Number.isFinite(value) ? (value as number) : undefined

export interface ChatListPage {
  chats: unknown[]
  hasMore: boolean
  nextOffset: number
  /** The total number of chats of each status, whichever part was requested. */
  counts: Partial<Record<ConversationStatus, number>>
}

/** Without options: the latest chats, as many as the server chooses to send. */
export async function fetchChats({
  offset,
  limit,
  status,
}: {
  offset?: number
  limit?: number
  status?: ConversationStatus
} = {}): Promise<ChatListPage> {
  const response = await withChatFallback(({ base }) => server.get(base, { offset, limit, status }))
  const chats = listOrEmpty(response, 'chats', 'data')
  const { pagination, counts } = recordOrEmpty(response)
  const { hasMore, nextOffset } = recordOrEmpty(pagination)
  const { requested, inbox, blocked } = recordOrEmpty(counts)
  return {
    chats,
    hasMore: mayHaveMore(hasMore, chats.length, limit ?? Number.POSITIVE_INFINITY),
    nextOffset: finiteNumber(nextOffset) ?? (offset ?? 0) + chats.length,
    counts: {
      requested: finiteNumber(requested),
      inbox: finiteNumber(inbox),
      blocked: finiteNumber(blocked),
    },
  }
}

/** Number of unread messages in the user's own inbox, without those of their pages. */
export async function fetchChatUnreadCount(): Promise<number> {
  const response = await withChatFallback(({ unreadCount }) => server.get(unreadCount))
  return Number(recordOrEmpty(response).count) || 0
}

interface ChatPageIds {
  targetPageId?: string
  senderPageId?: number
}

/** Fetches the chat with a user or their page, or creates it. Idempotent. */
export async function createOrGetChat(
  peerUserId: string,
  { targetPageId, senderPageId }: ChatPageIds = {},
): Promise<unknown> {
  const body = { targetUserId: peerUserId, targetPageId, senderPageId }
  return undefinedIfNoId(
    await withChatFallback(({ base }) => server.post(base, body, { repeatable: true })),
  )
}

interface MessagePage {
  messages: unknown[]
  hasMore: boolean
}

export async function fetchChatMessages(
  chatId: string,
  { limit, before }: { limit: number; before?: string },
): Promise<MessagePage> {
  const response = await withChatFallbackForId(chatId, ({ messages: messagesPath }) =>
    server.get(messagesPath(chatId), { limit, before }),
  )
  const messages = listOrEmpty(response, 'messages', 'data')
  const { hasMore } = recordOrEmpty(recordOrEmpty(response).pagination)
  return { messages, hasMore: mayHaveMore(hasMore, messages.length, limit) }
}

/** Not retried if the response is lost: the message may have arrived. */
export async function sendChatMessage(
  chatId: string,
  content: string,
  { senderPageId }: { senderPageId?: number } = {},
): Promise<unknown> {
  const send = ({ messages: messagesPath }: Paths) =>
    server.post(messagesPath(chatId), { content, senderPageId })
  return undefinedIfNoId(await withChatFallbackForId(chatId, send, false))
}

export async function uploadChatMedia(file: FilePart): Promise<string> {
  const response = await server.form(API_ENDPOINTS.common.upload, buildFormData({ file }), {
    timeLimitMs: UPLOAD_LIMIT_MS,
    repeatable: true,
  })
  const url = trimText(recordOrEmpty(response).url)
  if (!url) throw new RequestError('The photo was uploaded without an address.', 502)
  return url
}

const chatAction =
  (name: 'acceptRequest' | 'block' | 'unblock' | 'markRead') =>
  async (chatId: string): Promise<unknown> =>
    undefinedIfNoId(
      await withChatFallbackForId(chatId, (paths) => server.patch(paths[name](chatId), {})),
    )

export const acceptChatRequest = chatAction('acceptRequest')
export const blockChat = chatAction('block')
export const unblockChat = chatAction('unblock')
export const markChatMessagesRead = chatAction('markRead')

export const editChatMessage = async (messageId: Id, content: string): Promise<unknown> =>
  undefinedIfNoId(
    await withChatFallbackForId(String(messageId), ({ messageById }) =>
      server.patch(messageById(messageId), { content }),
    ),
  )

export const deleteChatMessage = async (messageId: Id): Promise<unknown> =>
  undefinedIfNoId(
    await withChatFallbackForId(String(messageId), ({ messageById }) =>
      server.delete(messageById(messageId)),
    ),
  )
