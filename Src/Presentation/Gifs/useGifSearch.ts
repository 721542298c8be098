import { useState } from 'react'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { fetchGifs, GIFS_PER_PAGE, type Gif } from '@/Services/Gifs/gifs'

/** Searches GIFs. Starts with the popular ones. */
export function useGifSearch() {
  /** The submitted search: further pages belong to it, whatever the field contains by then. */
  const [text, setText] = useState('')
  const list = usePagedList<Gif>(text, {
    keyOf: ({ id }) => id,
    async load({ offset, signal }) {
      const { gifs, receivedCount, total } = await fetchGifs(text, offset, signal)
      const hasMore =
        receivedCount > 0 &&
        (total > 0 ? offset + receivedCount < total : receivedCount === GIFS_PER_PAGE)
      return { rows: gifs, receivedCount, hasMore }
    },
    keepsPreviousRows: true,
  })
  const submit = (input: string) => {
    if (input.trim() === text) void list.refresh()
    else setText(input.trim())
  }
  return { ...list, text, submit }
}
