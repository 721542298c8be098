import { useEffect, useState } from 'react'
import { currentToken } from '@/Core/Session/token'
import type { Page } from '@/Presentation/Loading/pagedRows'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { useWithoutBlocked } from '@/Presentation/Relations/useWithoutBlocked'
import {
  normalizeSearchTerm,
  searchCombined,
  searchFor,
  suggestPeople,
} from '@/Services/Search/search'
import {
  keyOfSearchRow,
  rowsShown,
  type SearchRow,
  type SearchTab,
  searchRowsOf,
} from './searchRows'

const TYPING_MS = 400

/** The text in the search field, and the results once the person has stopped typing. */
export function useSearch(tab: SearchTab) {
  const [text, setText] = useState('')
  const [term, setTerm] = useState('')
  const typed = normalizeSearchTerm(text)
  useEffect(() => {
    // An emptied field shows the suggestions at once.
    const timer = setTimeout(() => setTerm(typed), typed ? TYPING_MS : 0)
    return () => clearTimeout(timer)
  }, [typed])

  const found = usePagedList<SearchRow>(term ? `${tab} ${term}` : 'suggestions', {
    keyOf: keyOfSearchRow,
    load: ({ page }) => loadPage(tab, term, page),
    keepsFormer: true,
  })
  const list = { ...found, rows: rowsShown(found.rows, tab, term) }
  useWithoutBlocked(list, personOf)
  const submit = () => {
    if (typed === term && list.phase === 'failed') void list.retry()
    else setTerm(typed)
  }
  return { text, setText, term, submit, list }
}

async function loadPage(tab: SearchTab, term: string, page: number): Promise<Page<SearchRow>> {
  if (!term) {
    const people = currentToken() ? await suggestPeople() : []
    const rows = people.map((person): SearchRow => ({ kind: 'person', person }))
    return {
      rows: rows.length ? [{ kind: 'title', of: 'suggested' }, ...rows] : [],
      hasMore: false,
    }
  }
  if (tab === 'all') {
    const found = await searchCombined(term)
    return { rows: searchRowsOf(found, true), hasMore: false }
  }
  const { found, received } = await searchFor(tab, term, page)
  return { rows: searchRowsOf(found, false), received }
}

/**
 * The person in a row, so that the row disappears when the viewer blocks them. `undefined` for
 * posts, which are removed elsewhere, and for pages.
 */
function personOf(row: SearchRow): string | undefined {
  if (row.kind === 'person') return row.person.id
  if (row.kind !== 'request') return undefined
  const { userId, pageId } = row.request.author
  return pageId ? undefined : userId
}
