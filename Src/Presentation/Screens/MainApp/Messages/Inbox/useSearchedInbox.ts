import { useEffect } from 'react'
import type { PagedListState } from '@/Presentation/Loading/usePagedList'
import { useTranslation } from '@/Presentation/Translations/translator'
import { hasWholeInbox } from '@/Services/Messages/chatList'
import type { Conversation } from '@/Services/Messages/records'
import { found } from './inboxRows'

/** With fewer matches the list is too short to scroll, so more pages load by themselves. */
const FEWEST = 10

/**
 * The chats that match the search. While there are few, more pages load by themselves: these may
 * contain further matches.
 */
export function useSearchedInbox(
  list: PagedListState<Conversation>,
  query: string,
): PagedListState<Conversation> {
  const { t } = useTranslation()
  const rows = found(list.rows, query, t)
  const isWhole = hasWholeInbox()
  const goesOn = query !== '' && !isWhole && list.phase === 'ready' && rows.length < FEWEST
  const { more } = list
  useEffect(() => {
    if (goesOn) more()
  }, [goesOn, more])
  if (!query) return list
  // All chats are on the phone already, so the search is complete even if a load has failed.
  const hasAll = { phase: 'ended', problem: undefined, isOld: false, more() {} } as const
  if (isWhole) return { ...list, rows, ...hasAll }
  return { ...list, rows, phase: goesOn ? 'loadingMore' : list.phase }
}
