import { useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useConversations } from '@/Presentation/Messages/useMessages'
import {
  loadMessageDirectory,
  loadSetAside,
  maybeSyncServerChats,
} from '@/Services/Messages/chatList'
import type { Conversation } from '@/Services/Messages/records'
import { countIncoming, inboxRows, isOf } from './inboxRows'

const PAGE = 12
/** Whoever searches waits for the whole list, not for what fills a window. */
const SEARCHED_PAGE = 50

/** The chats of whom the person acts as: at once what is on the phone, then what the server has. */
export function useInbox(isSearched: boolean) {
  const { page: actingPage, pageId } = useActor()
  const conversations = useConversations()
  const [furtherRequests, setFurtherRequests] = useState<number>()

  // Without those outside the inbox the chats are still worth showing.
  const lookAside = () => loadSetAside().then(setFurtherRequests, () => {})
  const list = usePagedList<Conversation>(`inbox ${pageId ?? ''}`, {
    keyOf: ({ id }) => id,
    async load({ offset, rows }) {
      const limit = isSearched ? SEARCHED_PAGE : PAGE
      const page = await loadMessageDirectory('inbox', offset, limit, isOf(pageId), rows)
      if (offset === 0) void lookAside()
      return page
    },
  })

  // Live events have told nearly everything: the newest chats show whether something was missed.
  useRefetchOnFocus(async () => {
    if (list.problem || list.isOld) return list.refetch()
    await maybeSyncServerChats({ force: true })
    await lookAside()
  })

  return {
    page: actingPage,
    // What comes live is in the store before any page of the list tells it.
    list: { ...list, rows: inboxRows(conversations, pageId) },
    requestedCount: countIncoming(conversations) + (furtherRequests ?? 0),
    /** Whether the server has said how many there are. */
    isCounted: furtherRequests !== undefined,
    blockedCount: conversations.filter(isOf(pageId)).filter(isBlocked).length,
  }
}

const isBlocked = ({ status }: Conversation) => status === 'blocked'
