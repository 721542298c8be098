import { useEffect, useState } from 'react'
import { currentToken } from '@/Core/Session/token'
import type { Page } from '@/Presentation/Loading/pagedRows'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useRemoveBlocked } from '@/Presentation/Relations/useRemoveBlocked'
import {
  normalizeSearchTerm,
  searchCombined,
  searchFor,
  suggestPeople,
} from '@/Services/Search/search'
import {
  keyOfSearchRow,
  rowsForTab,
  type SearchRow,
  type SearchTab,
  toSearchRows,
} from './searchRows'

const TYPING_PAUSE_MS = 400

/** The text in the search field, and the results once the person has stopped typing. */
export function useSearch(tab: SearchTab) {
  const [text, setText] = useState('')
  const [term, setTerm] = useState('')
  const typedTerm = normalizeSearchTerm(text)
  useEffect(() => {
    // An emptied field shows the suggestions at once.
    const timer = setTimeout(() => setTerm(typedTerm), typedTerm ? TYPING_PAUSE_MS : 0)
    return () => clearTimeout(timer)
  }, [typedTerm])

  const results = usePagedList<SearchRow>(term ? `${tab} ${term}` : 'suggestions', {
    keyOf: keyOfSearchRow,
    load: ({ page }) => loadPage(tab, term, page),
    keepsPreviousRows: true,
  })
  const list = { ...results, rows: rowsForTab(results.rows, tab, term) }
  useRemoveBlocked(list, personIdOf)
  const submit = () => {
    if (typedTerm === term && list.phase === 'failed') void list.retry()
    else setTerm(typedTerm)
  }
  return { text, setText, term, submit, list }
}

async function loadPage(
  tab: SearchTab,
  term: string,
  pageNumber: number,
): Promise<Page<SearchRow>> {
  if (!term) {
    const people = currentToken() ? await suggestPeople() : []
    const rows = people.map((person): SearchRow => ({ kind: 'person', person }))
    return {
      rows: rows.length ? [{ kind: 'title', group: 'suggested' }, ...rows] : [],
      hasMore: false,
    }
  }
  if (tab === 'all') {
    const results = await searchCombined(term)
    // `true`: with a title above each group.
    return { rows: toSearchRows(results, true), hasMore: false }
  }
  const { found: results, receivedCount } = await searchFor(tab, term, pageNumber)
  return { rows: toSearchRows(results, false), receivedCount }
}

/**
 * The id of the person in a row, so that the row disappears when the viewer blocks them.
 * `undefined` for posts, which are removed elsewhere, and for pages.
 */
function personIdOf(row: SearchRow): string | undefined {
  if (row.kind === 'person') return row.person.id
  if (row.kind !== 'request') return undefined
  const { userId, pageId } = row.request.author
  return pageId ? undefined : userId
}
