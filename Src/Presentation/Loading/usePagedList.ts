import { useEffect, useState, useSyncExternalStore } from 'react'
import { createPagedList, type PagedListStore, type RowSource } from './pagedList'
import type { PagedRows } from './pagedRows'

export interface PagedListState<Row> extends PagedRows<Row>, PagedListStore<Row> {
  keyOf(row: Row): string
}

/**
 * A list that the server sends in pages. `name` identifies it, such as the text of a search or the
 * key of a tab: when it changes, the new list loads and late responses for the old are ignored.
 * Null: nothing to load yet. The render in which `name` changes still returns the old rows.
 */
export function usePagedList<Row>(
  name: string | null,
  source: RowSource<Row>,
): PagedListState<Row> {
  const [list] = useState(() => {
    const newList = createPagedList<Row>()
    if (name !== null) newList.prepare(source)
    return newList
  })
  const state = useSyncExternalStore(list.subscribe, list.getState)
  // Runs after each render, but `open` loads only a list with a new name.
  useEffect(() => {
    if (name !== null) list.open(name, source)
  })
  useEffect(() => list.close, [list])
  return { ...state, ...list, keyOf: source.keyOf }
}
