import { useEffect, useEffectEvent } from 'react'
import type { PagedListState } from '@/Presentation/Loading/usePagedList'
import { onPersonBlocked } from '@/Services/Relations/connections'

/** Removes people from a list once the viewer blocks them. `idOf`: the user id of a row. */
export function useRemoveBlocked<Row>(
  { change }: Pick<PagedListState<Row>, 'change'>,
  idOf: (row: Row) => string | null | undefined,
): void {
  const removePerson = useEffectEvent((blockedId: string) =>
    change((rows) => rows.filter((row) => idOf(row) !== blockedId)),
  )
  useEffect(() => onPersonBlocked((blockedId) => removePerson(blockedId)), [])
}
