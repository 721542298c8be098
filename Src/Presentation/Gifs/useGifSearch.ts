import { useEffect, useEffectEvent, useRef, useState } from 'react'
import { type LoadProblem, loadProblemOf } from '@/Presentation/Components/loadProblem'
import { fetchGifs, GIFS_PER_PAGE, type Gif, type GifPage } from '@/Services/Gifs/gifs'

interface GifSearch {
  /** What was last submitted, not what stands in the field: further pages belong to it. */
  text: string
  gifs: Gif[]
  /** How many entries the service has sent, repeated ones included. */
  offset: number
  hasMore: boolean
  state: 'loading' | 'loadingMore' | 'ready'
  /** Why the last page did not come. */
  problem?: LoadProblem
}

const searchFor = (text: string): GifSearch => ({
  text,
  gifs: [],
  offset: 0,
  hasMore: true,
  state: 'loading',
})

export function withPage(search: GifSearch, { gifs, received, total }: GifPage): GifSearch {
  const known = new Set(search.gifs.map(({ id }) => id))
  const offset = search.offset + received
  return {
    ...search,
    // Popular GIFs move while a person scrolls, so pages overlap.
    gifs: [...search.gifs, ...gifs.filter(({ id }) => !known.has(id) && known.add(id))],
    offset,
    hasMore: received > 0 && (total > 0 ? offset < total : received === GIFS_PER_PAGE),
    state: 'ready',
  }
}

/** Starts with the popular GIFs. A new search ends the one before, so its answer comes to nothing. */
export function useGifSearch() {
  const [search, setSearch] = useState(() => searchFor(''))
  const run = useRef<AbortController>(null)

  const load = async (from: GifSearch) => {
    run.current?.abort()
    run.current = new AbortController()
    const { signal } = run.current
    try {
      const page = await fetchGifs(from.text, from.offset, signal)
      if (!signal.aborted) setSearch(withPage(from, page))
    } catch (error) {
      if (signal.aborted) return
      console.warn('No GIFs came', error)
      setSearch({ ...from, state: 'ready', problem: loadProblemOf(error) })
    }
  }

  const start = useEffectEvent(() => load(search))
  useEffect(() => {
    start()
    return () => run.current?.abort()
  }, [])

  const submit = (typed: string) => {
    const next = searchFor(typed.trim())
    // The former GIFs stay until the new ones are there.
    setSearch({ ...next, gifs: search.gifs })
    load(next)
  }

  const next = () => {
    const asked = { ...search, problem: undefined }
    setSearch({ ...asked, state: search.gifs.length ? 'loadingMore' : 'loading' })
    load(asked)
  }

  return {
    ...search,
    submit,
    /** The next page, when the end of the list comes near. */
    more: () => {
      if (search.state === 'ready' && search.hasMore && !search.problem) next()
    },
    retry: next,
  }
}
