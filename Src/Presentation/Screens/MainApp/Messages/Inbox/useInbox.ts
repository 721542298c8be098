import { useEffect, useState } from 'react'
import { useActor } from '@/Core/ActiveProfile/ActiveProfile'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useRefetchOnFocus } from '@/Presentation/Loading/useRefetchOnFocus'
import { useConversations } from '@/Presentation/Messages/useMessages'
import {
  loadMessageDirectory,
  loadNonInbox,
  maybeSyncServerChats,
} from '@/Services/Messages/chatList'
import type { Conversation } from '@/Services/Messages/records'
import { belongsToPage, countIncomingRequests, inboxRows } from './inboxRows'

const PAGE_SIZE = 12
/** Larger pages while searching, as that may need the whole list. */
const SEARCH_PAGE_SIZE = 50
/** With this many chats the list is long enough to scroll on any phone. */
const SCROLLABLE_COUNT = 20

/** The chats of the current actor: the cached ones at once, then those from the server. */
export function useInbox(isSearching: boolean) {
  const { page: actorPage, pageId } = useActor()
  const conversations = useConversations()
  // Rows come from the store, not from the loaded pages: live messages only reach the store.
  const shownRows = inboxRows(conversations, pageId)
  const [unloadedRequestCount, setUnloadedRequestCount] = useState<number>()

  // Loads new requests and blocked chats, and counts the requests that are still only on the
  // server. Errors are ignored: the inbox works without them.
  const loadRequestsAndBlocked = () => loadNonInbox().then(setUnloadedRequestCount, () => {})
  const list = usePagedList<Conversation>(`inbox ${pageId ?? ''}`, {
    keyOf: ({ id }) => id,
    async load({ offset, rows }) {
      const limit = isSearching ? SEARCH_PAGE_SIZE : PAGE_SIZE
      const result = await loadMessageDirectory('inbox', offset, limit, belongsToPage(pageId), rows)
      if (offset === 0) void loadRequestsAndBlocked()
      return result
    },
    // A next page may take many requests: load it only if the user scrolls or the list is short.
    minRows: shownRows.length >= SCROLLABLE_COUNT ? 0 : undefined,
  })

  // The user may reach the end of the phone's chats while the first page loads. If that page brings
  // no new ones, the end is not reported again.
  const [wantsMore, setWantsMore] = useState(false)
  const { phase, more } = list
  const isFirstPageLoading = phase === 'loading' || phase === 'refreshing'
  useEffect(() => {
    if (!wantsMore || phase !== 'ready') return
    setWantsMore(false)
    more()
  }, [wantsMore, phase, more])

  // On return to the inbox, syncing the latest chats is enough: live events cover most changes.
  useRefetchOnFocus(async () => {
    if (list.problem || list.isStale) return list.refetch()
    await maybeSyncServerChats({ force: true })
    await loadRequestsAndBlocked()
  })

  return {
    page: actorPage,
    list: {
      ...list,
      rows: shownRows,
      more() {
        if (isFirstPageLoading && shownRows.length > 0) setWantsMore(true)
        // Does nothing while the first page loads, unless that is a silent refetch.
        more()
      },
    },
    requestedCount: countIncomingRequests(conversations) + (unloadedRequestCount ?? 0),
    /** Whether `requestedCount` includes the requests that only the server has. */
    isCountKnown: unloadedRequestCount !== undefined,
    blockedCount: conversations.filter(belongsToPage(pageId)).filter(isBlocked).length,
  }
}

const isBlocked = ({ status }: Conversation) => status === 'blocked'
