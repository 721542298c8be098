import { latestText, sortConversations } from '@/Presentation/Messages/messageTexts'
import { isRequest } from '@/Presentation/Messages/requests'
import type { Lookup } from '@/Presentation/Translations/keys'
import { type Presence, presenceOf } from '@/Services/Messages/presence'
import type { Conversation } from '@/Services/Messages/records'

const MOST_ACTIVE = 12

/** Whether a conversation belongs to this page; for `undefined`, to the person themselves. */
export const isOf =
  (pageId: number | undefined) =>
  ({ senderPageId }: Conversation): boolean =>
    senderPageId === pageId

/** The inbox: ordinary chats, and the actor's own message requests that are not accepted yet. */
export const inboxRows = (
  conversations: readonly Conversation[],
  pageId?: number,
): Conversation[] =>
  sortConversations(
    conversations
      .filter(isOf(pageId))
      .filter((chat) => chat.status === 'inbox' || isRequest(chat, 'outgoing')),
  )

export const countIncoming = (conversations: readonly Conversation[]): number =>
  conversations.filter(isOf(undefined)).filter((chat) => isRequest(chat, 'incoming')).length

export function found(rows: Conversation[], query: string, t: Lookup<'homeScreen'>) {
  const wanted = query.toLowerCase()
  if (!wanted) return rows
  return rows.filter((row) =>
    [row.peerName, row.peerUsername, latestText(row, t)]
      .filter(Boolean)
      .join(' ')
      .toLowerCase()
      .includes(wanted),
  )
}

/** Chats with people who are online, those with the most unread messages first. */
export const activeRows = (
  rows: Conversation[],
  live: ReadonlyMap<string, Presence>,
  now: number,
): Conversation[] =>
  rows
    .filter((row) => row.status === 'inbox' && presenceOf(row, live, now).isOnline)
    .sort((one, other) => other.unreadCount - one.unreadCount)
    .slice(0, MOST_ACTIVE)
