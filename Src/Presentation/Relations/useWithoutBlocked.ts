import { useEffect, useEffectEvent } from 'react'
import type { PagedListState } from '@/Presentation/Loading/usePagedList'
import { onPersonBlocked } from '@/Services/Relations/connections'

/** Whom the viewer blocks leaves the list at once; `idOf` names the person of a row. */
export function useWithoutBlocked<Row>(
  { change }: Pick<PagedListState<Row>, 'change'>,
  idOf: (row: Row) => string | null | undefined,
): void {
  const leave = useEffectEvent((blocked: string) =>
    change((rows) => rows.filter((row) => idOf(row) !== blocked)),
  )
  useEffect(() => onPersonBlocked((blocked) => leave(blocked)), [])
}
