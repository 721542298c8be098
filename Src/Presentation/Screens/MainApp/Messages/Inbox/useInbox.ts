import { useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useReturn } from '@/Presentation/Loading/useReturn'
import { useConversations } from '@/Presentation/Messages/useMessages'
import { loadMessageDirectory } from '@/Services/Messages/chatList'
import { messageStore } from '@/Services/Messages/messageStore'
import type { Conversation } from '@/Services/Messages/records'
import { countIncoming, inboxRows, isOf } from './inboxRows'

const PAGE = 12
const MOST_REQUESTS = 20
const MOST_BLOCKED = 20

/** The chats of whom the person acts as: at once what is on the phone, then what the server has. */
export function useInbox() {
  const { page: actingPage, pageId } = useActor()
  const conversations = useConversations()
  const [told, setTold] = useState<{ requestedCount?: number }>({})

  const list = usePagedList<Conversation>(`inbox ${pageId ?? ''}`, {
    keyOf: ({ id }) => id,
    async load({ offset }) {
      // Requests have a list of their own. Without it the chats are still worth showing.
      const asked = offset === 0 && pageId === undefined
      const requests =
        asked && loadMessageDirectory('requested', 0, MOST_REQUESTS, () => true).catch(() => {})
      const page = await loadMessageDirectory('inbox', offset, PAGE, isOf(pageId))
      await requests
      setTold(page)
      // The server counts those of the person and of their pages together: only the chats tell whose they are.
      if (offset === 0 && (page.blockedCount ?? 0) > countOf('blocked')) {
        await loadMessageDirectory('blocked', 0, MOST_BLOCKED, () => true).catch(() => {})
      }
      return page
    },
  })

  useReturn(list.renew)

  // The phone knows the latest alone: what is beyond them are requests of others.
  const furtherRequests = Math.max(0, (told.requestedCount ?? 0) - countOf('requested'))
  return {
    page: actingPage,
    // What comes live is in the store before any page of the list tells it.
    list: { ...list, rows: inboxRows(conversations, pageId) },
    requestedCount: countIncoming(conversations) + furtherRequests,
    blockedCount: conversations.filter(isOf(pageId)).filter(isBlocked).length,
  }
}

const isBlocked = ({ status }: Conversation) => status === 'blocked'

/** On this phone, whoever they are with. */
const countOf = (wanted: Conversation['status']): number =>
  messageStore()
    .getCachedConversations()
    .filter(({ status }) => status === wanted).length
