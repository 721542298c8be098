import { useEffect, useState, useSyncExternalStore } from 'react'
import { createPagedList, type PagedListStore, type RowSource } from './pagedList'
import type { PagedRows } from './pagedRows'

export interface PagedListState<Row> extends PagedRows<Row> {
  keyOf(row: Row): string
  refresh: PagedListStore<Row>['refresh']
  renew: PagedListStore<Row>['renew']
  hearNews: PagedListStore<Row>['hearNews']
  more: PagedListStore<Row>['more']
  further: PagedListStore<Row>['further']
  retry: PagedListStore<Row>['retry']
  change: PagedListStore<Row>['change']
}

/**
 * A list that the server gives in pages. `name` says which one: with another name, such as the text
 * of a search or the key of a tab, everything starts over and late answers are dropped. Null: there is
 * nothing to load yet.
 */
export function usePagedList<Row>(
  name: string | null,
  source: RowSource<Row>,
): PagedListState<Row> {
  const [list] = useState(() => {
    const first = createPagedList<Row>()
    if (name !== null) first.begin(source)
    return first
  })
  const state = useSyncExternalStore(list.subscribe, list.read)
  useEffect(() => {
    if (name !== null) list.open(name, source)
  })
  useEffect(() => list.close, [list])
  const { refresh, renew, hearNews, more, further, retry, change } = list
  return {
    ...state,
    keyOf: source.keyOf,
    refresh,
    renew,
    hearNews,
    more,
    further,
    retry,
    change,
  }
}
