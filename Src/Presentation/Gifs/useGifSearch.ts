import { useState } from 'react'
import { usePagedList } from '@/Presentation/Loading/usePagedList'
import { fetchGifs, GIFS_PER_PAGE, type Gif } from '@/Services/Gifs/gifs'

/** Starts with the popular GIFs. */
export function useGifSearch() {
  /** What was last submitted, not what stands in the field: further pages belong to it. */
  const [text, setText] = useState('')
  const list = usePagedList<Gif>(text, {
    keyOf: ({ id }) => id,
    async load({ offset, signal }) {
      const { gifs, received, total } = await fetchGifs(text, offset, signal)
      const hasMore =
        received > 0 && (total > 0 ? offset + received < total : received === GIFS_PER_PAGE)
      return { rows: gifs, received, hasMore }
    },
    keepsFormer: true,
  })
  const submit = (typed: string) => {
    if (typed.trim() === text) void list.refresh()
    else setText(typed.trim())
  }
  return { ...list, text, submit }
}
