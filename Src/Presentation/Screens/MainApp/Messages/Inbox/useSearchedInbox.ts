import { useEffect } from 'react'
import type { PagedListState } from '@/Presentation/Loading/usePagedList'
import { useTranslation } from '@/Presentation/Translations/translator'
import { hasWholeInbox } from '@/Services/Messages/chatList'
import type { Conversation } from '@/Services/Messages/records'
import { searchRows } from './inboxRows'

/** With fewer matches the list is too short to scroll, so more pages load by themselves. */
const MIN_MATCHES = 10

/**
 * The chats that match the search. While there are few, more pages load by themselves: these may
 * contain further matches.
 */
export function useSearchedInbox(
  list: PagedListState<Conversation>,
  query: string,
): PagedListState<Conversation> {
  const { t } = useTranslation()
  const rows = searchRows(list.rows, query, t)
  const hasAllChats = hasWholeInbox()
  const needsMore =
    query !== '' && !hasAllChats && list.phase === 'ready' && rows.length < MIN_MATCHES
  const { more: loadMore } = list
  useEffect(() => {
    if (needsMore) loadMore()
  }, [needsMore, loadMore])
  if (!query) return list
  // All chats are on the phone already, so the search is complete even if a load has failed.
  const completeState = { phase: 'ended', problem: undefined, isStale: false, more() {} } as const
  if (hasAllChats) return { ...list, rows, ...completeState }
  return { ...list, rows, phase: needsMore ? 'loadingMore' : list.phase }
}
