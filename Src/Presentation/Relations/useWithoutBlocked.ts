import { useEffect, useEffectEvent } from 'react'
import type { PagedListState } from '@/Presentation/Loading/usePagedList'
import { onPersonBlocked } from '@/Services/Relations/connections'

/** Removes people from a list once the viewer blocks them. `idOf`: the user id of a row. */
export function useWithoutBlocked<Row>(
  { change }: Pick<PagedListState<Row>, 'change'>,
  idOf: (row: Row) => string | null | undefined,
): void {
  const leave = useEffectEvent((blocked: string) =>
    change((rows) => rows.filter((row) => idOf(row) !== blocked)),
  )
  useEffect(() => onPersonBlocked((blocked) => leave(blocked)), [])
}
