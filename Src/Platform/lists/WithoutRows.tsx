import { useFlashListContext } from '@shopify/flash-list'
import { type ReactNode, useId, useLayoutEffect } from 'react'

/** What the package says to the lists within its rows, but not to its types. */
interface ListAround {
  markChildLayoutAsPending(id: string): void
  unmarkChildLayoutAsPending(id: string): void
}

/**
 * What stands in an empty list. The list would draw itself three times more to lay out the rows that
 * it does not have, unless it waits for something in it that is not ready.
 */
export function WithoutRows({ children }: { children: ReactNode }) {
  const id = useId()
  const list = useFlashListContext() as unknown as ListAround | undefined
  useLayoutEffect(() => {
    list?.markChildLayoutAsPending(id)
    return () => list?.unmarkChildLayoutAsPending(id)
  }, [list, id])
  return children
}
