import { useEffect } from 'react'
import type { PagedListState } from '@/Presentation/Loading/usePagedList'
import { useTranslation } from '@/Presentation/Translations/translator'
import { hasWholeInbox } from '@/Services/Messages/chatList'
import type { Conversation } from '@/Services/Messages/records'
import { found } from './inboxRows'

/** With fewer chats than these nobody could scroll on to the next ones. */
const FEWEST = 10

/**
 * The chats in which the searched text was found. Somebody may be on a page that this phone has not loaded
 * yet, so the list goes on by itself until there is enough to see, or no more.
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
  // Nothing has to come for that, so it does not matter what has failed to.
  const hasAll = { phase: 'ended', problem: undefined, isOld: false, more() {} } as const
  if (isWhole) return { ...list, rows, ...hasAll }
  return { ...list, rows, phase: goesOn ? 'loadingMore' : list.phase }
}
